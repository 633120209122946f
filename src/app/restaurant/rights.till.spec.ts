/*
 * Exercises a till on which rights are withheld, and names for each right what the till then
 * leaves out or the message it refuses with. The callbacks given to offers report which outcomes
 * really came about; those given to refuses start the forbidden action and leave the message to be
 * compared. Both work on tills set up by the one call of tillsWithoutRights, whose prepare step
 * supplies the sales called served and open. The hook before each test changes the simulated
 * tables that the last cases rely on.
 */
import type { Provider } from '@angular/core';
import { DateRange } from '../core/enums';
import { TablesAction } from '../core/enums/tables';
import type { PosSale, SaleDetail } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { SaleCancellationService } from '../sale/actions/sale-cancellation.service';
import { SaleOrdersService } from '../sale/kitchen/sale-orders.service';
import { SaleService } from '../sale/sale.service';
import { type LineMove, LINE_MOVER } from '../sale/tables/line-mover';
import { SaleTransferService } from '../sale/tables/sale-transfer.service';
import { LineChangesService } from '../sale-view/line-changes/line-changes.service';
import { ReprintService } from '../sale-view/line-changes/reprint.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { salePage } from '../selling/layouts/sale-page';
import { aLine } from '../../testing/a-sale';
import { choicesOf, tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import type { Till } from '../../../simulator/tills/till.ts';
import { InternalConsumptionsService } from './configuration/internal-consumptions.service';
import { MessageRecordsService } from './configuration/message-records.service';
import { OrderGroupsService } from './configuration/order-groups.service';
import { RestOrdersService } from './configuration/rest-orders.service';
import { RestTablesService } from './configuration/rest-tables.service';
import { SaleTableConsultsService } from './table-consults/sale-table-consults.service';
import { PartPayments } from './tables/part-payments';
import type { TableMode } from './tables/table-mode';
import { TableTouches } from './tables/table-touches';
import { TablesConfiguration } from './tables/tables-configuration';
import { TablesLoader } from './tables/tables-loader';
import { TablesState } from './tables/tables-state';
import { ZoneActions } from './tables/zone-actions';

/**
 * Ids of salesmen. In the cases below the rights ending in Self go with 4 and those ending in
 * Others with 1, so they hold only while 4 is the one working the till.
 */
const [ANA, TIAGO] = [1, 4];
const STAFF_ZONE = 2;

const { tills, offers, refuses } = tillsWithoutRights({
  place: 'terrace',
  providers: [
    ...(salePage('normal') as Provider[]),
    ...[TablesState, TablesLoader, TablesConfiguration, PartPayments, TableTouches, ZoneActions],
    {
      provide: LINE_MOVER,
      // Replaces the choice of lines: the whole sale becomes the part that moves and the original
      // keeps no lines, so a transfer runs without anybody picking.
      useValue: async ({ sale }: LineMove) => ({ original: { ...sale, details: [] }, partial: sale }),
    },
  ],
  /** A coffee that the kitchen has made and the guests have seen on a bill, and one of which neither is true. */
  prepare: async (till) => {
    // The array awaits its entries one after the other, so table 3 has its sale before table 4
    // gets one. Later cases count on table 3 being occupied.
    const [served, open] = [
      await tableWith(till, 3, { order: true, in_table_consults: true }),
      await tableWith(till, 4, { order: true }),
    ];
    return { served, open };
  },
});

/**
 * Takes the number shown on the table, looks the table up by it as text, and stores an empty sale
 * there before adding the line. The caller gets the changed sale, not the empty one.
 */
async function tableWith(till: Till, number: number, line: Partial<SaleDetail>): Promise<PosSale> {
  const sales = till.get(SaleService);
  const empty = await sales.newPosSale({
    table: till.get(Settings).getRestTable(String(number)),
    save: true,
  });
  // Replaces the lines instead of adding to them, so the sale has exactly one. If no sale could be
  // made, the test breaks here.
  return sales.changePosSale(empty!, (newest) => ({ ...newest, details: [aLine(line)] }));
}

/**
 * The mode is set before the touch, because the same touch registers or splits depending on it.
 * Callers give the table's number, while TableTouches wants its id.
 */
function touch(till: Till, number: number, is: TableMode['is'] = TablesAction.table_register) {
  till.get(TablesState).mode.set({ is } as TableMode);
  return till.get(TableTouches).touch(till.get(Settings).getRestTable(String(number))!.id);
}

/** With the sale on the selling page. */
const onPage = (sale: PosSale, till: Till) => {
  // Callers use this inside an argument list, so the sale is already open when the action on its
  // line starts.
  till.get(OpenSale).setSale(sale);
  return sale.details[0]!;
};

// Turns zone 2 into one for internal consumption and gives table 21 to salesman 4 and table 22 to
// salesman 1. The last loop needs both: one table of his own and one of somebody else.
beforeEach(() => {
  const { zones, tables } = tills.control.world.company('FAROIS')!.tables;
  zones.find(({ id }) => id === STAFF_ZONE)!.is_internal_consumption = true;
  Object.assign(
    tables.find(({ table_number }) => table_number === 21)!,
    { salesman_id: TIAGO },
  );
  Object.assign(
    tables.find(({ table_number }) => table_number === 22)!,
    { salesman_id: ANA },
  );
});

// Running the action isn't proof enough, so the outcome is read from the state: begins is reported
// only when the set-up is really on.
offers('set-up of tables', { begins: 'hasPermissionPosAllowZonesConfig' }, async (till) => {
  await till.get(ZoneActions).run(TablesAction.enable_config_zone);
  return till.get(TablesState).isConfiguring() ? ['begins'] : [];
});
// Each call that reached the agent becomes one entry, so a drawer opened twice would show as two.
offers('drawer', { open: 'hasPermissionPosCanOpenDrawer' }, async (till) => {
  await till.get(ZoneActions).run(TablesAction.open_cash_drawer);
  return tills.control.agentCalls('open_printer_cash_drawer').map(() => 'open');
});
// The computed keys turn the ids into the texts 4 and 1, which stand for the people offered in the
// first choice.
offers(
  "staff's consumption",
  {
    [TIAGO]: 'hasPermissionPosViewInternalConsumptionSelf',
    [ANA]: 'hasPermissionPosViewInternalConsumptionOthers',
  },
  choicesOf((till) => till.get(InternalConsumptionsService).open()),
);
// The extra argument picks salesman 1 in the first choice, so what is compared here is the periods
// offered after it.
offers(
  "Ana's consumption",
  {
    [DateRange.today]: 'hasPermissionPosViewInternalConsumptionLast2Days',
    [DateRange.last_month]: 'hasPermissionPosViewInternalConsumptionHistory',
  },
  choicesOf((till) => till.get(InternalConsumptionsService).open(), ANA),
);

// One right guards all of these. The first entry is the end of the sentence the operator reads:
// apagar Mesas gives "Não tem Permissões para apagar Mesas!".
for (const [deed, work] of [
  ['criar Novas Zonas', (till) => till.get(RestTablesService).showAddZoneModal()],
  ['alterar Zonas', (till) => till.get(RestTablesService).confirmClearZone(1)],
  ['apagar Mesas', (till) => till.get(RestTablesService).confirmDeleteTable(1)],
  ['criar Novas Impressoras de Pedidos', (till) => till.get(RestTablesService).showAddZonePrinterModal(1)],
  ['criar Novos Grupos de Pedidos', (till) => till.get(OrderGroupsService).showAddOrderGroupModal()],
  ['criar Novas Secções de Pedidos', (till) => till.get(RestOrdersService).showAddPrinterTypeModal()],
  ['criar Novas Mensagens de Pedidos', (till) => till.get(MessageRecordsService).showAddOrderMessageModal()],
] satisfies [string, (till: Till) => Promise<unknown>][])
  refuses('hasPermissionPosAllowZonesConfig', `Não tem Permissões para ${deed}!`, work);

// A line not yet on a bill falls under the right for before the subtotal, and one already on a
// bill under the right for after it. Each pair runs through the same four actions.
for (const [right, which] of [
  ['hasPermissionPosAllowDeleteLinesBeforeSubtotal', 'open'],
  ['hasPermissionPosAllowDeleteLinesAfterSubtotal', 'served'],
] as const) {
  // The computed key picks the sale out of what prepare returned: for open it is the one at table
  // 4.
  refuses(right, 'Não pode Apagar Esta Mesa!', (till, { [which]: sale }) =>
    till.get(SaleCancellationService).confirmCancelTable(sale),
  );
  refuses(right, 'Não pode Apagar esta Linha!', (till, { [which]: sale }) =>
    till.get(LineChangesService).stepDetail(onPage(sale, till), 'delete'),
  );
  refuses(right, 'Não pode Editar esta Linha!', (till, { [which]: sale }) =>
    till.get(LineChangesService).openEditDetail(onPage(sale, till)),
  );
  refuses(right, 'Não pode Editar esta Linha!', (till, { [which]: sale }) =>
    till.get(SaleOrdersService).annulSaleOrdersBulk(sale),
  );
}
// Table 3 has the served sale from prepare, so there is an account to split.
refuses('hasPermissionPosAllowCloseAccounts', 'Não Pode Fechar Contas!', (till) =>
  touch(till, 3, TablesAction.table_split),
);
refuses('hasPermissionPosAllowOrderReprint', 'Não Pode Re-Imprimir Itens!', (till, { open }) =>
  till.get(ReprintService).onDetailOrderReprint(onPage(open, till)),
);
// The service looks at the lines and the total before it looks at the right. Without a line and a
// total above 0, another message would come first.
refuses('hasPermissionPosAllowEmitSubtotal', 'Não Pode Emitir Sub-Totais!', (till, { open }) =>
  till.get(SaleTableConsultsService).confirmEmitTableConsult(open),
);
refuses('hasPermissionPosAllowTableTransfer', 'Não pode transferir mesas!', (till, { open }) =>
  till.get(SaleTransferService).transferSale(open, 5),
);
// Only this copy of the sale belongs to somebody else; the stored one is left alone. The name in
// the message matches the _salesman given here.
refuses('hasPermissionPosAllowAccessOthersTables', 'Esta Mesa pertence ao "Ana"', (till, { open }) =>
  till.get(SaleTransferService).transferSale({ ...open, salesman: ANA, _salesman: 'Ana' }, 5),
);
for (const [right, number] of [
  ['hasPermissionPosAddInternalConsumptionSelf', 21],
  ['hasPermissionPosAddInternalConsumptionOthers', 22],
] as const)
  refuses(right, 'Erro ao Gerar Consumo Interno', (till) => {
    // Chosen before the touch, so that the table is touched while the zone marked for internal
    // consumption is the current one.
    till.get(TablesState).chooseZone(STAFF_ZONE);
    return touch(till, number);
  });
