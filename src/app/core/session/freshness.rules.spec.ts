import { companyDay, isRecordOutdated, mayRecordChange } from './freshness.rules';

const at = (text: string) => new Date(`2025-${text}:00Z`).getTime();
const dayAt = (moment: number) => companyDay(new Date(moment).toISOString().replace('T', ' '), '06:00:00');

it.each([
  // read, came, touched, now
  ['is sold from since this morning', '03-14T08:00', '03-14T08:00', '03-14T12:00', '03-14T12:00', false],
  ['was left untouched for a while', '03-14T08:00', '03-14T08:00', '03-14T11:00', '03-14T12:00', true],
  ['was read a moment before it was left', '03-14T11:50', '03-14T08:00', '03-14T11:50', '03-14T12:00', false],
  ['is opened by the next salesman', '03-14T11:57', '03-14T12:00', '03-14T12:00', '03-14T12:00', false],
  ['is opened by somebody after a while', '03-14T11:50', '03-14T12:00', '03-14T12:00', '03-14T12:00', true],
  ['slept, and could not be read since', '03-14T08:00', '03-17T08:00', '03-17T08:30', '03-17T08:30', true],
  [
    'is sold from at midnight, when taxes change',
    '12-31T23:50',
    '12-31T20:00',
    '12-31T23:59',
    '12-31T23:59',
    false,
  ],
  ['is sold from past midnight', '03-14T23:50', '03-14T20:00', '03-15T00:01', '03-15T00:01', true],
  [
    'is sold from into the next working day',
    '03-15T05:50',
    '03-15T04:00',
    '03-15T06:01',
    '03-15T06:01',
    true,
  ],
])('a till that %s reads its record: %s', (_which, readAt, cameAt, touchedAt, now, isOutdated) => {
  const moments = { readAt: at(readAt), cameAt: at(cameAt), touchedAt: at(touchedAt), now: at(now) };
  expect(isRecordOutdated(moments, dayAt, 0.5)).toBe(isOutdated);
});

it('has not all tills ask in the same moment', () => {
  const moments = { readAt: at('03-15T05:50'), cameAt: 0, touchedAt: at('03-15T06:00') };
  const asks = (second: number, share: number) =>
    isRecordOutdated({ ...moments, now: at('03-15T06:00') + second * 1000 }, dayAt, share);
  expect([asks(0, 0), asks(10, 0.5), asks(40, 0.5), asks(40, 0.9)]).toEqual([true, false, true, false]);
});

it.each([
  ['over a payment, however long it lasts', { isCustomerBusy: true, isAtDialog: true }, 3600, false],
  ['between two touches', { isCustomerBusy: false, isAtDialog: false }, 1, false],
  ['when whoever sells pauses', { isCustomerBusy: false, isAtDialog: false }, 5, true],
  ['while somebody thinks about a form', { isCustomerBusy: false, isAtDialog: true }, 30, false],
  ['under a form that was left open', { isCustomerBusy: false, isAtDialog: true }, 90, true],
])('lets the record change %s: %o, untouched for %i s: %s', (_when, work, seconds, may) => {
  expect(
    mayRecordChange({ now: at('03-14T12:00'), touchedAt: at('03-14T12:00') - seconds * 1000 }, work),
  ).toBe(may);
});
