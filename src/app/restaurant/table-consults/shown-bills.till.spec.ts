/*
 * Two tables at a terrace till, each with one dish and a bill numbered like the table, show which
 * bills a sale names once its dishes move. The mover put in for LINE_MOVER takes the lines that
 * the shared filter picks, and each move sets that filter first. The names are then read back from
 * the simulated station or from the till's storage.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { type LineMove, LINE_MOVER } from '../../sale/tables/line-mover';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { SaleTransferService } from '../../sale/tables/sale-transfer.service';
import { aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { withTableConsult } from './table-consults.rules';

const tills = tillsBesideSimulator();

/**
 * Shared by the tests: the mover reads it when it is called, so a filter has to be set before any
 * transfer or split.
 */
let takes: (line: SaleDetail) => boolean;
/**
 * The sale goes back with all its lines. The part is a copy with an identity of its own and only
 * the lines that were picked.
 */
const mover = async ({ sale }: LineMove) => {
  const details = sale.details.filter(takes);
  return { original: sale, partial: { ...sale, guid: crypto.randomUUID(), updated: null, details } };
};
const open = () =>
  tills.terrace([
    { provide: LINE_MOVER, useValue: mover },
    { provide: SalePromptsService, useValue: { askNumberOfSeatsModal: async () => 2 } },
  ]);

const at = async (till: Till, number: number) =>
  (await till.get(SaleStorageService).getPosSaleByNumber(number))!;
/** The bills that the invoice of each table would name. */
const bills = () => {
  // Keyed by table number, so two sales with one number would leave only the later of them here.
  const sales = Object.values<PosSale>(tills.control.station().sales.all());
  return Object.fromEntries(sales.map(({ number, table_consults }) => [number, table_consults]));
};
/** One dish, and a bill with the number of the table. */
async function tableWithBill(till: Till, number: number): Promise<void> {
  const sales = till.get(SaleService);
  const table = till.get(Settings).getRestTable(String(number));
  const sale = await sales.newPosSale({ table, save: true, skipSeats: true });
  // The dish is put in before the bill is noted, since only lines that are already there get
  // marked with it.
  await sales.changePosSale(sale!, (newest) =>
    withTableConsult({ ...newest, details: [aLine({ code: `PRATO${number}` })] }, { consult: number }),
  );
}
async function move(till: Till, from: number, to: number, bill: number): Promise<void> {
  takes = (line) => line.table_consults?.includes(bill) ?? false;
  await till.get(SaleTransferService).transferSale(await at(till, from), to);
}

it('goes with the dish that stands on it: to a table that it joins, and back again', async () => {
  const till = await open();
  await tableWithBill(till, 4);
  await tableWithBill(till, 7);
  await move(till, 4, 7, 4);
  expect(bills()).toEqual({ 7: [7, 4] });
  // Both have seen another one since.
  await till
    .get(SaleService)
    .changePosSale(await at(till, 7), (newest) => withTableConsult(newest, { consult: 9 }));
  // The lines now carry [7, 9] and [4, 9], so bill 4 picks only the second.
  await move(till, 7, 4, 4);
  expect(bills()).toEqual({ 7: [7, 9], 4: [4, 9] });
});

it('is named by the part of the table that it is for, and by the rest no more', async () => {
  const till = await open();
  await tableWithBill(till, 4);
  await tableWithBill(till, 7);
  await move(till, 4, 7, 4);
  // The filter left by the move still stands for bill 4, so that dish is parted from the other.
  const share = (await till.get(SaleRestService).splitSale(await at(till, 7)))!;
  const shares = await till.get(SaleStorageService).getPartialPosSalesByNumber(7);
  expect(shares.map(({ table_consults }) => table_consults)).toEqual([[7], [4]]);
  await till.get(SaleRestService).takePaidPartOffTable(share);
  expect((await at(till, 7)).table_consults).toEqual([4]);
});
