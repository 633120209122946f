/*
 * Runs the list of lines in the DOM and checks which outputs follow keys and touches, and which
 * row elements survive an update. `show` opens a session, creates the component and records each
 * output it listens to as its name and the line's code, in the order heard. The tests then feed
 * new inputs through `update`, playing the part of the parent screen.
 */
import { TestBed } from '@angular/core/testing';
import { PosBillingSystem, PosLayoutMode } from '../../core/enums';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import type { AuthUser } from '../../core/session/user-record.rules';
import { UserRecordStore } from '../../core/session/user-record.store';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { aLine, aSale } from '../../../testing/a-sale';
import { aUserRecord } from '../../../testing/a-user-record';
import { typeKeys } from '../../../testing/type-keys';
import { SaleDetailsPosComponent } from './sale-details-pos.component';

const line = (code: string, change: Partial<SaleDetail> = {}) =>
  withIdentity(aLine({ code, short_description: code, ...change }));

async function show(sale: PosSale, record: Partial<AuthUser>) {
  // The session has to begin first: the component's constructor reads the layout mode to decide
  // whether it listens to keys at all.
  TestBed.inject(UserRecordStore).beginSession(aUserRecord(record));
  const fixture = TestBed.createComponent(SaleDetailsPosComponent);
  const heard: string[] = [];
  const list = fixture.componentInstance;
  for (const name of ['detailClick', 'detailAdd', 'detailSubtract', 'detailDelete'] as const)
    list[name].subscribe(({ code }) => heard.push(`${name} ${code}`));
  // Without a second argument nothing is selected, as the hash is then undefined.
  const update = async (next: PosSale, selected?: SaleDetail) => {
    fixture.componentRef.setInput('sale', next);
    fixture.componentRef.setInput('selected', selected?.hash);
    await fixture.whenStable();
  };
  await update(sale);
  const host = fixture.nativeElement as HTMLElement;
  const rows = () => [...host.querySelectorAll<HTMLButtonElement>('.tk-row')];
  document.body.append(host);
  return { heard, rows, update };
}

/**
 * Single presses are kept apart by this wait, while the scanned code is typed in one go.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve, 80));

it('acts on the selected line at each press, but not when a key stays down, a code is scanned or somebody types elsewhere', async () => {
  const [tea, soup] = [line('TEA'), line('SOUP')];
  const sale = aSale({ details: [tea, soup] });
  const { heard, update } = await show(sale, { terminal__pos_layout_mode: PosLayoutMode.checkout });
  const press = async (key: string) => {
    typeKeys(key);
    await pause();
  };
  // Nothing is selected yet, so `+` finds no line and stays silent, while the arrow up starts from
  // the end and reports SOUP.
  await press('+');
  await press('ArrowUp');
  // The click that was heard selects nothing by itself; the selection has to come back as an input
  // before the next keys can act on SOUP.
  await update(sale, soup);
  for (const key of ['+', '-', 'F2', 'ArrowDown']) await press(key);
  for (const key of ['+', '-', 'F2']) {
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, repeat: true, bubbles: true }));
  }
  // The code contains `-` and `+` on purpose: neither may count as a shortcut.
  typeKeys(...'AB-1+2', 'Enter');
  const field = document.body.appendChild(document.createElement('input'));
  field.focus();
  await press('-');
  field.remove();
  // The exact list also proves the silence of the held keys, the scan and the input field. TEA
  // comes last because the arrow down from the last line goes round to the first.
  expect(heard).toEqual([
    'detailClick SOUP',
    'detailAdd SOUP',
    'detailSubtract SOUP',
    'detailDelete SOUP',
    'detailClick TEA',
  ]);
});

it('lets only those items of a menu be touched that the kitchen has not heard of', async () => {
  const items = [line('SOUP', { is_menu_child: true }), line('FISH', { is_menu_child: true, order: true })];
  const { heard, rows } = await show(
    aSale({ details: [line('MENU', { is_menu: true, menu_items: items })] }),
    {
      terminal__pos_layout_mode: PosLayoutMode.restaurant,
      config_system__pos_use_orders: true,
      config_system__pos_billing_system: PosBillingSystem.tables,
    },
  );
  // FISH is clicked like the others but leaves no entry, as its `order` is true.
  for (const row of rows()) row.click();
  expect(heard).toEqual(['detailClick MENU', 'detailClick SOUP']);
});

it('keeps the rows that are there when a line is added or counted up', async () => {
  const tea = line('TEA');
  const { rows, update } = await show(aSale({ details: [tea, line('SOUP')] }), {});
  const before = rows();
  const wine = line('WINE');
  // TEA is a changed copy and SOUP a new object, so the rows can't be matched by object identity.
  await update(aSale({ details: [{ ...tea, base_qty: 2 }, line('SOUP'), wine] }), wine);
  expect(rows().slice(0, 2)).toEqual(before);
  expect(rows().map((row) => row.classList.contains('is-chosen'))).toEqual([false, false, true]);
});
