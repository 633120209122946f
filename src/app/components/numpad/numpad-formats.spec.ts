import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { RendersService } from '../../core/formats/renders.service';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { numpadFormats } from './numpad-formats';
import { openField, type NumpadOption, pressKey } from './numpad.rules';

const formats = () => numpadFormats(TestBed.inject(RendersService), TestBed.inject(Settings));
const open = (option: Partial<NumpadOption>, preset?: unknown) =>
  openField({ field: 'value', ...option }, { value: preset }, formats());

describe('a preset that nobody touches', () => {
  beforeEach(() => TestBed.inject(UserRecordStore).replace(aUserRecord()));

  // Numeric types read a string preset into a number, so '1.234,50' is held as 1234.5; 'abc' reads
  // as NaN and, like undefined and false, leaves ''. Other types keep the string, which is why
  // '007' keeps its zeros.
  it.each([
    ['quantity', 12000, 12000, '12.000'],
    ['quantity', '1.234,50', 1234.5, '1.234,5'],
    ['quantity', 0, 0, '0'],
    ['quantity', 'abc', '', '0'],
    ['currency', undefined, '', '0,00 €'],
    ['currency', false, '', '0,00 €'],
    ['percentage', 10, 10, '10,00 %'],
    ['text', '007', '007', '007'],
    ['string', '999999990', '999999990', '999999990'],
    ['numpad', 'A-12', 'A-12', 'A-12'],
    ['numpad', 3, 3, '3'],
    ['textarea', 'Troca\nde talão', 'Troca\nde talão', 'Troca\nde talão'],
  ] as const)('of type %s: %o comes back as %o and shows %s', (type, preset, value, display) => {
    expect(open({ type }, preset)).toMatchObject({ value, display, pristine: true });
  });

  it('shows the text that came with it, until the first key', () => {
    const field = open({ display: 'Sem Preço' }, 0);
    expect([field.display, pressKey(field, '4', formats()).display]).toEqual(['Sem Preço', '4']);
  });
});
