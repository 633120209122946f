/*
 * Mounts the bar in the real page, sends it keys and compares what it reports through
 * `enterSearch`, written as "quantity code". The bar has to hang in the document because it reads
 * `document.activeElement`. Where timing matters, `press` gives each key its own time: 8 ms apart
 * for a scanner, 60 ms and more for a hand. Each test destroys its bar at the end, so that it does
 * not meet the keys of the next.
 */
import { inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { aProduct } from '../../../testing/a-product';
import { aUserRecord } from '../../../testing/a-user-record';
import { typeKeys } from '../../../testing/type-keys';
import { NumpadModalComponent } from '../../components/numpad/numpad-modal.component';
import { typeInto } from '../../core/keys/key-event';
import { KeyRouter } from '../../core/keys/key-router.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { type QuickInsertQuery, SaleQuickInsertPosComponent } from './sale-quick-insert-pos.component';

function openBar(sale = signal('1')) {
  // An empty quantity is written as 1, so "1 CAFE" means that none was reported.
  const entered: string[] = [];
  const fixture = TestBed.createComponent(SaleQuickInsertPosComponent, {
    bindings: [
      inputBinding('useSearchQty', () => true),
      inputBinding('sale', sale),
      outputBinding<QuickInsertQuery>('enterSearch', ({ search, search_qty }) =>
        entered.push(`${search_qty || 1} ${search}`),
      ),
    ],
  });
  const bar = fixture.nativeElement as HTMLElement;
  document.body.append(bar);
  // The inputs exist only after this first drawing, and the quantity field only since
  // `useSearchQty` is bound to true.
  TestBed.tick();
  const [code, quantity] = bar.querySelectorAll('input');
  return {
    entered,
    code: code!,
    write: (field: 'code' | 'quantity', text: string) => {
      const input = field === 'code' ? code! : quantity!;
      // Setting the value fires no event, so the input event has to follow by hand. The focus
      // stays where it was.
      input.value = text;
      input.dispatchEvent(new Event('input'));
    },
    close: () => fixture.destroy(),
  };
}

// "CAFE" with 3 is complete and is sold before the scanned code. "CAF" without a quantity is left
// standing, and a 3 alone goes to the scanned product.
it.each([
  ['CAFE', '3', ['3 CAFE', '1 5601234567890'], ''],
  ['CAF', '', ['1 5601234567890'], 'CAF'],
  ['', '3', ['3 5601234567890'], ''],
])('a code scanned after "%s" * "%s" was typed: %j', (code, quantity, expected, left) => {
  const bar = openBar();
  bar.write('code', code);
  bar.write('quantity', quantity);
  typeKeys(...'5601234567890', 'Enter');
  TestBed.tick();
  expect(bar.entered).toEqual(expected);
  expect(bar.code.value).toBe(left);
  bar.close();
});

it('sells what is scanned while a keypad of the page was touched last', () => {
  const bar = openBar();
  const keypad = TestBed.createComponent(NumpadModalComponent, {
    bindings: [inputBinding('simple', () => true)],
  });
  document.body.append(keypad.nativeElement as HTMLElement);
  TestBed.tick();
  // The code has a minus in it on purpose: before an empty code field that key would be meant for
  // the selected line.
  typeKeys(...'AB-1X2', 'Enter');
  expect(bar.entered).toEqual(['1 AB-1X2']);
  keypad.destroy();
  bar.close();
});

it('sells the next customer one of each, whatever quantity was typed for the one before', () => {
  const sale = signal('1');
  const bar = openBar(sale);
  bar.write('quantity', '3');
  sale.set('2');
  // Hands the new sale to the bar, whose quantity starts empty again whenever the sale changes:
  // the 3 is gone and the scan counts as one.
  TestBed.tick();
  typeKeys(...'5601234567890', 'Enter');
  expect(bar.entered).toEqual(['1 5601234567890']);
  bar.close();
});

/** A key at its moment, with what the browser does with it. */
function press(key: string, timeStamp: number): void {
  // Without `cancelable`, `preventDefault` would have no effect and `dispatchEvent` would return
  // true for every key.
  const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
  Object.defineProperty(event, 'timeStamp', { value: timeStamp });
  const mayPass = (document.activeElement ?? document.body).dispatchEvent(event);
  // Read after the event, since handling the key may have moved the focus. A character then goes
  // into the field only if nobody prevented it.
  const field = document.activeElement;
  if (mayPass && field instanceof HTMLInputElement && key.length === 1) typeInto(field, key);
}

it('keeps the first character of a code, however late it is drawn', () => {
  const bar = openBar();
  // No drawing happens between the two keys: "C" must already stand in the field itself when the
  // browser adds "A" to it.
  press('C', 1000);
  press('A', 1100);
  expect(bar.code.value).toBe('CA');
  bar.close();
});

it.each([
  ['code and quantity', [...'CAFE*12', 'Enter']],
  ['quantity and code', [...'*12', 'Enter', ...'CAFE', 'Enter']],
])('reads %s of a hand that types quickly and evenly, whatever has the focus', (_order, keys) => {
  const bar = openBar();
  // In the second order the first Enter finds a quantity but no code, so it only leads back to the
  // code field; the second one sells.
  keys.forEach((key, index) => press(key, 1000 + 60 * index));
  expect(bar.entered).toEqual(['12 CAFE']);
  bar.close();
});

it.each([
  ['3', 'as many of it, though a product has that code', '3', ''],
  ['12', 'as many of it, though a product has that code', '12', ''],
  ['144', 'as many of it', '144', ''],
  ['1025', 'one: nobody sells so many', '1', '1025'],
  ['120', 'one: that is the code of a product, which waits for its quantity', '1', '120'],
])('%s and a star before a scanned code sell %s', (typed, _what, sold, left) => {
  // Makes 3, 12 and 120 codes of products. 3 and 12 still count as quantities for having at most
  // two digits, 120 does not, and 144 does because no product has it. 1025 is too long in any
  // case.
  TestBed.inject(UserRecordStore).replace(
    aUserRecord({ terminal__mobile_products_library: ['3', '12', '120'].map((code) => aProduct(code)) }),
  );
  const bar = openBar();
  [...typed, '*'].forEach((key, index) => press(key, 1000 + 500 * index));
  // The second scan shows that the quantity was used up by the first: it is sold as one in each
  // row.
  [...'5601234567890', 'Enter', ...'5601234567890', 'Enter'].forEach((key, index) =>
    press(key, 5000 + 8 * index),
  );
  expect([bar.entered, bar.code.value]).toEqual([[`${sold} 5601234567890`, '1 5601234567890'], left]);
  bar.close();
});

it('takes the next quantity for itself, not for the end of a code that was left', () => {
  TestBed.inject(UserRecordStore).replace(
    aUserRecord({ terminal__mobile_products_library: [aProduct('120')] }),
  );
  const bar = openBar();
  const scan = [...'5601234567890', 'Enter'];
  [...'120*'].forEach((key, index) => press(key, 1000 + 500 * index));
  scan.forEach((key, index) => press(key, 5000 + 8 * index));
  expect(bar.code.value).toBe('120');
  // The scan left "120" selected, so the 3 replaces it. Added to its end it would give "1203",
  // which is no quantity, and the next scan would sell one.
  [...'3*'].forEach((key, index) => press(key, 8000 + 500 * index));
  scan.forEach((key, index) => press(key, 12_000 + 8 * index));
  expect(bar.entered).toEqual(['1 5601234567890', '3 5601234567890']);
  bar.close();
});

it.each([
  ['enters a code that is typed while the sale is being stored', false, ['1 GALAO', '1 CAFE']],
  ['enters none while codes are refused, since the sale becomes a document', true, []],
])('%s', (_title, isRefusing, entered) => {
  const bar = openBar();
  const wait = TestBed.inject(LoadersService).presentLoadingMessage('A Guardar Venda...');
  // A second listener whose `scan` does nothing with a code. While it is there, neither of the two
  // codes may reach the bar.
  const end = isRefusing && TestBed.inject(KeyRouter).add({ host: document.body, scan: () => undefined });
  [...'GALAO', 'Enter', ...'CAFE', 'Enter'].forEach((key, index) => press(key, 1000 + 150 * index));
  wait.hide();
  if (end) end();
  expect(bar.entered).toEqual(entered);
  bar.close();
});
