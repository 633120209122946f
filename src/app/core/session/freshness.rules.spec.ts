/*
 * Checks with fixed moments when a till must read its user record anew, and when a record that was
 * read may take effect. The helpers turn short texts into moments and company days, both in UTC,
 * so the results do not depend on the computer's time zone.
 */
import { companyDay, isRecordOutdated, mayRecordChange } from './freshness.rules';

const at = (text: string) => new Date(`2025-${text}:00Z`).getTime();
/**
 * The working day changes at 06:00 here: 05:50 on 15 March gives "2025-03-15", 06:06 gives
 * "2025-03-15, working day", which sorts after it.
 */
const dayAt = (moment: number) => companyDay(new Date(moment).toISOString().replace('T', ' '), '06:00:00');

it.each([
  // read, came, touched, now
  ['is sold from since this morning', '03-14T08:00', '03-14T08:00', '03-14T12:00', '03-14T12:00', false],
  ['was left untouched for a while', '03-14T08:00', '03-14T08:00', '03-14T11:00', '03-14T12:00', true],
  ['was read a moment before it was left', '03-14T11:50', '03-14T08:00', '03-14T11:50', '03-14T12:00', false],
  ['nobody has touched since it was read', '03-14T08:00', '03-14T07:00', '03-14T07:59', '03-15T12:00', false],
  ['is opened by the next salesman', '03-14T11:35', '03-14T12:00', '03-14T12:00', '03-14T12:00', false],
  ['is opened by somebody after a while', '03-14T11:25', '03-14T12:00', '03-14T12:00', '03-14T12:00', true],
  ['slept, and could not be read since', '03-14T08:00', '03-17T08:00', '03-17T08:30', '03-17T08:30', true],
  [
    'is sold from at midnight, when taxes change',
    '12-31T23:50',
    '12-31T20:00',
    '12-31T23:59',
    '12-31T23:59',
    false,
  ],
  ['is sold from past midnight', '03-14T23:50', '03-14T20:00', '03-15T00:06', '03-15T00:06', true],
  [
    'is sold from into the next working day',
    '03-15T05:50',
    '03-15T04:00',
    '03-15T06:06',
    '03-15T06:06',
    true,
  ],
])('a till that %s reads its record: %s', (_which, readAt, cameAt, touchedAt, now, isOutdated) => {
  const moments = { readAt: at(readAt), cameAt: at(cameAt), touchedAt: at(touchedAt), now: at(now) };
  // With a share of 0.5 a new day counts 5 minutes late, and an untouched till reads again after
  // 45 minutes. At 00:06 the day is taken at 00:01 and is new.
  expect(isRecordOutdated(moments, dayAt, 0.5)).toBe(isOutdated);
});

it('has not all tills ask in the same moment', () => {
  // With `cameAt` at 0 nobody's coming can make the record old, so the day alone decides.
  const moments = { readAt: at('03-15T05:50'), cameAt: 0, touchedAt: at('03-15T06:00') };
  const asks = (minute: number, share: number) =>
    isRecordOutdated({ ...moments, now: at('03-15T06:00') + minute * 60_000 }, dayAt, share);
  // In minute 6 a share of 0.5 looks at 06:01, the new working day, but 0.9 looks at 05:57, still
  // the old one.
  expect([asks(0, 0), asks(2, 0.5), asks(6, 0.5), asks(6, 0.9)]).toEqual([true, false, true, false]);
});

it.each([
  ['over a payment, however long it lasts', { isCustomerBusy: true }, 3600, false],
  ['between two touches', {}, 1, false],
  ['when whoever sells pauses', {}, 5, true],
  ['when he pauses but would wait for 20,000 products', { length: 5_000_000 }, 5, false],
  ['when he has left the till', { length: 5_000_000 }, 90, true],
  ['while somebody thinks about a form', { isAtDialog: true }, 30, false],
  ['under a form that was left open', { isAtDialog: true }, 90, true],
  ['for whoever touches the lock', { isLocked: true, length: 5_000_000 }, 0, true],
  ['at the lock while a customer still pays', { isLocked: true, isCustomerBusy: true }, 90, false],
])('lets the record change %s: %o, untouched for %i s: %s', (_when, work, seconds, may) => {
  const moments = { now: at('03-14T12:00'), touchedAt: at('03-14T12:00') - seconds * 1000 };
  // 100,000 characters are below the limit for a large record, so more than 3 seconds without a
  // touch are enough; a dialog or 5,000,000 characters need more than 60.
  const usual = { isCustomerBusy: false, isLocked: false, isAtDialog: false, length: 100_000 };
  expect(mayRecordChange(moments, { ...usual, ...work })).toBe(may);
});
