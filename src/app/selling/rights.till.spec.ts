/*
 * Ties permissions of the operator to what the till offers or refuses. An `offers` case maps
 * choices to the permission each depends on and gives a function that returns the choices found; a
 * `refuses` case names a permission, the message expected and the action to try. Both work on a
 * sale prepared by `coffee`. Dialogs and the numpad are replaced where a case only needs to see
 * what they were opened with.
 */
import type { Provider } from '@angular/core';
import { NumpadService } from '../components/numpad/numpad.service';
import { Cancelled, dropCancelled } from '../core/cancelled';
import { DocumentNature } from '../core/enums';
import { type DialogHandle, Dialogs } from '../core/overlays/dialogs.service';
import type { PosSale } from '../core/records/sale.model';
import { FinishedSaleService } from '../payment/closing/finished-sale.service';
import type { FinishedSale } from '../payment/closing/finished-view.component';
import { SaleCustomersService } from '../payment/customers/sale-customers.service';
import { PaymentService } from '../payment/payment.service';
import { SaleActionsService } from '../sale/actions/sale-actions.service';
import { SaleCancellationService } from '../sale/actions/sale-cancellation.service';
import { SaleService } from '../sale/sale.service';
import { LineEditorService } from '../sale-view/line-changes/line-editor.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { SalePeripheralsService } from '../sale-view/open-sale/sale-peripherals.service';
import { aLine } from '../../testing/a-sale';
import { choicesOf, tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import type { Till } from '../../../simulator/tills/till.ts';
import { SalePageActionsService } from './actions/sale-page-actions.service';
import { salePage } from './layouts/sale-page';

async function coffee(till: Till, change: Partial<PosSale> = {}): Promise<PosSale> {
  const sales = till.get(SaleService);
  const empty = await sales.newPosSale({ number: 1, save: true, skipSeats: true });
  // `change` is spread last, so a case can override anything, even the line. Having a line matters
  // for the permissions about changing a sale that already has some.
  const sale = await sales.changePosSale(empty!, (newest) => ({ ...newest, details: [aLine()], ...change }));
  // The sale is both set as the open one and returned: some actions below take it from the page,
  // others as an argument.
  till.get(OpenSale).setSale(sale);
  return sale;
}

const { tills, offers, refuses } = tillsWithoutRights({
  providers: salePage('normal') as Provider[],
  prepare: coffee,
});

offers(
  'documents',
  {
    [DocumentNature.invoice]: 'hasPermissionNewInvoice',
    [DocumentNature.invoice_receipt]: 'hasPermissionNewInvoiceReceipt',
    [DocumentNature.simplified_invoice]: 'hasPermissionNewSimplifiedInvoice',
    [DocumentNature.purchase_order]: 'hasPermissionAddPurchaseOrder',
    [DocumentNature.work_sheet]: 'hasPermissionAddWorkSheet',
    [DocumentNature.transport_guide]: 'hasPermissionNewTransportGuide',
    reservation: 'hasPermissionNewInternalDocuments',
  },
  choicesOf(async (till) => till.get(SaleActionsService).selectDocumentNatureModal(await coffee(till))),
);
offers(
  'customer',
  { 'add-customer': 'hasPermissionNewCustomer', 'edit-customer': 'hasPermissionChangeCustomer' },
  choicesOf(async (till) => {
    // Editing is offered only for a customer other than the final consumer; without one,
    // "edit-customer" would be missing whatever the permission says.
    await coffee(till, { party_id: 2 });
    await till.get(SalePageActionsService).onSaleActionClick('open-party-actions');
  }),
);
offers(
  'line',
  {
    line_unit_value: 'hasPermissionPosChangeUnitPrice',
    line_discount1: 'hasPermissionPosChangeLineDiscounts',
  },
  async (till) => {
    // Opening the numpad ends as if the operator had cancelled, so the editor stops there and the
    // line stays as it was. The fields offered are then read from the arguments of that call.
    const open = vi.spyOn(till.get(NumpadService), 'open').mockRejectedValue(new Cancelled());
    const sale = await coffee(till);
    await till.get(LineEditorService).editDetail(sale, sale.details[0]!).catch(dropCancelled);
    return open.mock.lastCall![0].options.map(({ field }) => field);
  },
);
offers('closed sale', { 'print again': 'hasPermissionAllowReprintDocuments' }, async (till) => {
  const open = vi.spyOn(till.get(Dialogs), 'open').mockReturnValue({} as DialogHandle);
  const closed = { ...(await coffee(till)), id: 1 };
  till.get(FinishedSaleService).begin(closed, false).progress(closed);
  // The dialog gets its view as a function, so calling it here, after `progress`, reads the state
  // of the closed sale at that point.
  const { view } = open.mock.lastCall![1].inputs as { view: () => FinishedSale };
  return view().canReprint ? ['print again'] : [];
});
offers('drawer', { open: 'hasPermissionPosCanOpenDrawer' }, async (till) => {
  await till.get(SalePeripheralsService).openCashDrawer();
  // One "open" for each call that reached the agent: a drawer that stays shut gives an empty list,
  // and one opened twice would give two entries.
  return tills.control.agentCalls('open_printer_cash_drawer').map(() => 'open');
});

refuses('hasPermissionPosCancelSale', 'Não tem Permissão para Cancelar Venda!', (till, sale) =>
  till.get(SaleCancellationService).confirmCancelTable(sale),
);
// Two permissions guard the same discount action with the same message, so each gets a case of its
// own.
for (const right of [
  'hasPermissionPosChangeGlobalDiscount',
  'hasPermissionAllowChangeGlobalDiscount',
] as const)
  refuses(right, 'Não tem Permissão para Alterar o Desconto Global!', (till, sale) =>
    till.get(SaleActionsService).setGlobalDiscountModal(sale),
  );
refuses('hasPermissionPosChangeDocumentWithLines', 'Não pode Alterar o Documento!', (till, sale) =>
  till.get(SaleActionsService).selectDocumentNatureModal(sale, true),
);
refuses('hasPermissionPosChangeCustomerWithLines', 'Não pode Alterar o Cliente!', (till, sale) =>
  till.get(SaleCustomersService).selectCustomerModal(sale),
);
refuses('hasPermissionPosAllowCloseAccounts', 'Não Pode Fechar Contas!', (till, sale) =>
  till.get(PaymentService).paySale(sale),
);
