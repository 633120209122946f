/*
 * Works the page that splits a sale through its buttons and checks the two sales that come back.
 * The helper open starts a session, creates the component with a move and returns functions to
 * touch keys and to confirm. The tests find keys by their names and read quantities or totals from
 * what was emitted last.
 */
import { TestBed } from '@angular/core/testing';
import { PosBillingSystem } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import type { LineMove, MovedSale } from '../../sale/tables/line-mover';
import { aLine, aTableSale } from '../../../testing/a-sale';
import { aUserRecord } from '../../../testing/a-user-record';
import { SalePartialPosComponent } from './sale-partial-pos.component';

const burgers = withIdentity(
  aLine({
    code: 'BURGER',
    short_description: 'Hambúrguer',
    base_qty: 2,
    line_unit_value: 6,
    order_messages: [
      { id: 1, description: 'Queijo', quantity: 2, extraProductId: 9, extraProductPrice: 0.5 },
    ],
  }),
);
/**
 * Marked as ordered, which is what the annul action asks of a line before it lists it.
 */
const sent = withIdentity(aLine({ code: 'SOUP', short_description: 'Sopa', base_qty: 3, order: true }));

async function open(sale: PosSale, action: LineMove['action'] = 'partial') {
  TestBed.inject(UserRecordStore).beginSession(
    aUserRecord({
      config_system__pos_use_orders: true,
      config_system__pos_billing_system: PosBillingSystem.tables,
    }),
  );
  const asked = vi.spyOn(TestBed.inject(SalePromptsService), 'askQuantityModal');
  const fixture = TestBed.createComponent(SalePartialPosComponent);
  fixture.componentRef.setInput('move', { sale, action, title: '' });
  // Stays undefined until the component emits, so a refused confirmation can be told from a
  // successful one.
  let moved: MovedSale | undefined;
  fixture.componentInstance.formButtonClick.subscribe((sales) => (moved = sales));
  await fixture.whenStable();
  const touch = async (name: string) => {
    // The buttons are looked up again for each touch, since a move redraws the lines. The first
    // whose label contains the name is clicked; without a match nothing happens.
    const keys = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
    keys.find((key) => (key.ariaLabel ?? key.textContent).includes(name))?.click();
    await fixture.whenStable();
  };
  const confirm = async () => {
    await touch('Confirmar');
    return moved;
  };
  return { touch, confirm, asked };
}

const quantities = ({ details }: PosSale) => details.map(({ base_qty }) => base_qty);

it('moves one unit with its extras, so that both sides cost what the table did', async () => {
  const { touch, confirm } = await open(aTableSale({ details: [burgers] }));
  await touch('Hambúrguer');
  const moved = await confirm();
  // The table cost 2 x 6 plus 2 x 0.5, which is 13. One burger with one of the two extras leaves
  // 6.5 on each side.
  expect([moved?.original.total_amount, moved?.partial.total_amount]).toEqual([6.5, 6.5]);
});

it('keeps what was moved when the settings are read anew', async () => {
  const { touch, confirm } = await open(aTableSale({ details: [burgers] }));
  await touch('Hambúrguer');
  // Changes the settings while one unit is on the right. If the sales were worked out again, that
  // side would be empty and nothing would be emitted.
  TestBed.inject(UserRecordStore).merge({ config_system__num_decimals_quantity: 2 });
  const moved = await confirm();
  expect(moved && quantities(moved.partial)).toEqual([1]);
});

it('takes a step for one touch only, and none that makes units out of nothing', async () => {
  const { touch, confirm, asked } = await open(aTableSale({ details: [sent] }));
  // Only the 2 is accepted; the other three answers leave it standing, so the touch takes 2 of the
  // 3 units.
  for (const answer of [2, 0, -1, NaN]) {
    asked.mockResolvedValueOnce(answer);
    await touch('Qtd');
  }
  await touch('Sopa');
  let moved = await confirm();
  expect(moved && [quantities(moved.original), quantities(moved.partial)]).toEqual([[1], [2]]);
  // The step fell back to 1 with the first move, so after all units are returned the next touch
  // moves 1 and leaves 2.
  await touch('Devolver Tudo');
  await touch('Sopa');
  moved = await confirm();
  expect(moved && [quantities(moved.original), quantities(moved.partial)]).toEqual([[2], [1]]);
});

it('annuls only what the kitchen has, and only for those who may', async () => {
  // Resolves at once, so no alert waits for a touch.
  const alerts = vi.spyOn(TestBed.inject(LoadersService), 'showAlert').mockResolvedValue();
  const { touch, confirm } = await open(aTableSale({ details: [burgers, sent] }), 'annul');
  await touch('Hambúrguer');
  await touch('Passar Tudo');
  // The burger is not listed, as it was not ordered, and the soup may not leave, so the right side
  // is still empty.
  expect(await confirm()).toBeUndefined();
  expect(alerts.mock.calls.map(([title]) => title)).toEqual([
    'Não pode Editar esta Linha!',
    'Sem Linhas Seleccionadas!',
  ]);
});
