/*
 * Drives `RendersService` through the real dependency injection, with a user record as the source
 * of decimals, separators and symbol. Each case begins a session in the store before it asks for
 * an amount, since the expected texts follow from that record. The cases centre on how the
 * decimals of money and those of unit prices lead to different readings of the same text.
 */
import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { UserRecordStore } from '../session/user-record.store';
import { RendersService } from './renders.service';

describe('amounts on the screen', () => {
  it('have the decimals of unit prices unless told otherwise, and the symbol at the end', () => {
    const store = TestBed.inject(UserRecordStore);
    const renders = TestBed.inject(RendersService);
    store.beginSession(
      aUserRecord({ config_system__currency__num_decimals_stk: 4, config_system__num_decimals_quantity: 0 }),
    );

    expect(renders.renderFormatCurrency(1234.5)).toBe('1.234,5000 €');
    expect(renders.renderFormatCurrency('1234,5', { decimals: 2 })).toBe('1.234,50 €');
    expect(renders.renderFormatCurrency(1234.5, { decimals: 2, noSymbol: true })).toBe('1.234,50');
    // With 0 quantity decimals the value is neither rounded nor padded, so the half stays.
    expect(renders.renderFormatQuantity(2.5)).toBe('2,5');
    expect(renders.round2Quantity(0.3)).toBe(0.3);
    // `getFloat` keeps the point whatever the company's separators are; only the `render…` methods
    // write the comma.
    expect(renders.getFloat(3, 2)).toBe('3.00');

    // The service was created before this change and still follows it, because it reads the
    // settings at each call and keeps no copy.
    store.merge({ config_system__num_decimals_quantity: 3 });
    expect(renders.renderFormatQuantity(2.5)).toBe('2,500');
  });

  it('have no decimals where the currency has none, however they were worked out', () => {
    TestBed.inject(UserRecordStore).beginSession(
      aUserRecord({ config_system__currency__num_decimals: 0, config_system__currency__num_decimals_stk: 0 }),
    );
    // With 0 decimals `render` shows a value as it is, so `renderFormatCurrency` has to round to
    // 259 beforehand.
    expect(TestBed.inject(RendersService).renderFormatCurrency(258.84955752)).toBe('259 €');
  });

  // `getPrice` takes the larger of the two settings. With 2 price decimals "1.250" may be a
  // fraction and reads as 1.25; with 0 it can only be grouped and reads as 1250. `getMoney` looks
  // at the currency's own 0 and gives 1250 both times.
  it.each([
    [0, 1250],
    [2, 1.25],
  ])(
    'typed as 1.250 are, in a currency without cents whose prices have %i decimals, %d a unit',
    (decimals, price) => {
      TestBed.inject(UserRecordStore).beginSession(
        aUserRecord({
          config_system__currency__num_decimals: 0,
          config_system__currency__num_decimals_stk: decimals,
        }),
      );
      const renders = TestBed.inject(RendersService);
      expect([renders.getPrice('1.250'), renders.getMoney('1.250')]).toEqual([price, 1250]);
    },
  );

  // The first row holds a comma and a symbol, so the company's separators decide. The others are
  // digits and points alone and go through `getMoney`, where "1.650" is grouped only if money has
  // 0 decimals.
  it.each([
    ['1.650,50 €', 2, 1650.5],
    ['1.650', 3, 1.65],
    ['1.65', 2, 1.65],
    ['1.650', 0, 1650],
  ])('written as %j by the cloud service, where money has %i decimals, are %d', (text, decimals, amount) => {
    TestBed.inject(UserRecordStore).beginSession(
      aUserRecord({ config_system__currency__num_decimals: decimals }),
    );
    expect(TestBed.inject(RendersService).readAmount(text)).toBe(amount);
  });

  it('are never "125" for 12.50 when the company has no separators', () => {
    TestBed.inject(UserRecordStore).beginSession({});
    // The amount is first written as "12.50" and split at the point. An empty decimal sign would
    // join the halves to 1250, so `separators` falls back to a comma. No symbol follows, as the
    // record has none.
    expect(TestBed.inject(RendersService).renderFormatCurrency(12.5, { decimals: 2 })).toBe('12,50');
  });
});
