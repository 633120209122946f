/*
 * Checks which addresses `reportAddress` completes, rewrites or refuses for one cloud host.
 */
import { reportAddress } from './report-address.rules';

it.each([
  ['https://cloud.example/report/7/?a=1', 'https://cloud.example/report/7/?a=1'],
  ['/report/7/', 'https://cloud.example/report/7/'],
  ['http://127.0.0.1:8000/report/7/', 'https://cloud.example/report/7/'],
  ['', null],
  [undefined, null],
  ['https://cloud.example.evil.test/report/', null],
  ['https://cloud.example@evil.test/report/', null],
  ['http://cloud.example/report/', null],
  ['https://cloud.example:8443/report/', null],
  ['//evil.test/report/', null],
  ['javascript:alert(1)', null],
  ['blob:https://cloud.example/7', null],
])('of the report %s the frame loads %s', (url, expected) => {
  expect(reportAddress(url, 'https://cloud.example')).toBe(expected);
});
