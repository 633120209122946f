/*
 * Checks the questions of `RightsTable` against settings built in memory. Each test names the
 * granted rights as "key:access" and may override fields of the user record, so one table is made
 * per situation. One test calls the functions in `RIGHTS` directly, with a probe in place of real
 * rights, to compare what they ask for.
 */
import { rightsTo } from '../../../testing/rights-to';
import { settingsOf } from '../../../testing/settings-of';
import type { AuthUser } from '../session/user-record.rules';
import { RIGHTS, RightsTable } from './rights.rules';

const all: Partial<AuthUser> = {
  has_feature_accounts: true,
  config_system__use_pos_shipment_guides: true,
  config_system__use_global_transport_documents: true,
};
/**
 * `record` is spread last, so a test can switch off a feature that `all` turns on.
 */
const asked = (granted: string[], record: Partial<AuthUser> = {}) =>
  new RightsTable(settingsOf({ ...all, permissions: rightsTo(...granted), ...record }));

describe('a right', () => {
  it('to close the day is another one than to close a session', () => {
    const rights = asked(['pos_close_session:view']);
    expect([rights.hasPermissionCloseSession(), rights.hasPermissionCloseDay()]).toEqual([true, false]);
  });

  it('is its own: no two questions have the same answer for everybody', () => {
    const questions = Object.values(RIGHTS).map((right) => {
      const needs: string[] = [];
      // `push` returns the new length, so the probe says yes each time and a check chained with
      // `&&` goes on to its next need.
      right((key, access) => needs.push(`${key}:${access}`) > 0, settingsOf(all));
      return needs.join(' ');
    });
    // `indexOf` finds the first occurrence, so only repeats remain: of "a", "b", "a" the last is
    // kept, as its index 2 differs from 0. A failure thus shows the repeated needs.
    expect(questions.filter((question, index) => questions.indexOf(question) !== index)).toEqual([]);
  });

  it('to create a document needs that the terminal may create it', () => {
    expect(asked(['invoices:add']).hasPermissionNewInvoice()).toBe(false);
    expect(asked(['invoices:add', 'pos_create_invoices:view']).hasPermissionNewInvoice()).toBe(true);
  });

  it('needs the feature that the company has switched on', () => {
    const granted = ['transport_guides:view', '_ACCOUNTS_TILLS:view', 'till_movements:view'];
    const answers = (record: Partial<AuthUser>) => {
      const rights = asked(granted, record);
      return [rights.hasPermissionTransportGuides(), rights.hasPermissionTillMovements()];
    };
    expect(answers({})).toEqual([true, true]);
    expect(answers({ config_system__use_pos_shipment_guides: false })).toEqual([false, true]);
    expect(answers({ has_feature_accounts: false })).toEqual([true, false]);
  });

  it("to the stock report is no salesman's", () => {
    const granted = ['stocks_movements_report_logs:access'];
    expect(asked(granted).hasPermissionStockMovementsReportLogs()).toBe(true);
    expect(asked(granted, { is_salesman: true }).hasPermissionStockMovementsReportLogs()).toBe(false);
  });

  it('of the selling screen is a plain yes or no, even when its name says add', () => {
    const rights = asked(['pos_add_internal_consumption_others:view']);
    expect(rights.hasPermissionPosAddInternalConsumptionOthers()).toBe(true);
  });
});
