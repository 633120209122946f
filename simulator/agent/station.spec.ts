/*
 * Checks what becomes of saves when two stations share a sale: the stamp in `updated` tells which
 * copy a save was made from.
 */
import { Station } from './station.ts';

describe('an open sale that two stations work on', () => {
  // Every save happens at this same moment, so the stamps have to differ without any help from the
  // clock.
  const now = new Date('2025-03-03T10:00:00Z');
  let station: Station;
  let read: string;

  beforeEach(() => {
    station = new Station();
    // The second save renews the stamp, which makes `read` the mark of an outdated copy in the
    // tests.
    read = station.saveSale('table-4', { total: 1 }, now);
    station.saveSale('table-4', { total: 2, updated: read }, now);
  });

  it('refuses a save made from an older copy, and keeps what it has', () => {
    expect(() => station.saveSale('table-4', { total: 3, updated: read }, now)).toThrow('sale_out_of_date');
    expect(station.sale('table-4')).toMatchObject({ total: 2 });
  });

  it('takes a save made from the copy that was read again', () => {
    const { updated } = station.sale('table-4')!;
    station.saveSale('table-4', { total: 3, updated }, now);
    expect(station.sale('table-4')).toMatchObject({ total: 3 });
  });

  it('does not bring back a sale that was paid elsewhere', () => {
    const { updated } = station.sale('table-4')!;
    station.removeSale('table-4');
    expect(() => station.saveSale('table-4', { total: 3, updated }, now)).toThrow('sale_out_of_date');
    expect(station.allSales()).toEqual({});
  });
});
