/*
 * Covers signing in and out, choosing a company, and the sessions, days and cash movements of the
 * till. Calls around the user record build their address with `cloud.plainUrl` and hand it to
 * `postTo`, `getFrom` or `getText`, while the till's calls give a path to `cloud.get` or
 * `cloud.post`. Replies of the first kind are only partial user records, so a caller must not take
 * a field for granted.
 */
import { UserInfoSection } from '../enums';
import type { Manner } from '../http/manner';
import type { CompanyEntry } from '../records/company.model';
import type { PrintReply } from '../records/print-reply.model';
import type { TillDay, TillMovement, TillReason, TillSession } from '../records/till.model';
import type { AuthUser } from '../session/user-record.rules';
import { CloudRequests, type Id, path, type Values } from './cloud-requests';

/** The user record or a section of it, as it comes: `userRecordFrom` and `withReply` put its values right. */
type UserRecordReply = Partial<AuthUser>;

/** Somebody stands before a covered screen until these are answered. */
const AWAITED = { within: 15_000 };

/** Signing in, the till's session and day. */
export const sessionRoutes = (cloud: CloudRequests) => ({
  signIn: (credentials: Values) =>
    cloud.postTo<UserRecordReply>(cloud.plainUrl('login', 'full_info', 'true'), credentials, AWAITED),
  // Asks for full_info just as `signIn` does, so both replies have the same type and can be
  // handled alike.
  selectCompany: (choice: Values) =>
    cloud.postTo<UserRecordReply>(cloud.plainUrl('select-company', 'full_info', 'true'), choice, AWAITED),
  changeToDemo: () =>
    cloud.postTo<UserRecordReply>(cloud.plainUrl('change_to_demo', 'full_info', 'true'), {}, AWAITED),
  // `manner` is spread last, so its keys win: `{ within: 30_000 }` replaces the 15_000 of
  // `AWAITED`. Leaving it out is fine, as spreading undefined adds nothing.
  info: (section?: UserInfoSection | '', manner?: Manner) =>
    cloud.getFrom<UserRecordReply>(cloud.plainUrl('info', 'only', section), { ...AWAITED, ...manner }),
  /** The whole record, unread: that of a large company takes a moment in which no touch is answered. */
  infoText: (manner?: Manner) => cloud.getText(cloud.plainUrl('info'), { ...AWAITED, ...manner }),

  companies: (macAddress?: string | null) =>
    cloud.getFrom<CompanyEntry[]>(cloud.plainUrl('companies', 'terminal_mac_address', macAddress), AWAITED),
  logout: () => cloud.postTo(cloud.plainUrl('logout'), {}, AWAITED),
  setWorkingCapital: (values: { working_capital: number }) =>
    cloud.postTo(cloud.plainUrl('set-working-capital'), values),
  emailSupport: (form: FormData) => cloud.postTo(cloud.plainUrl('admin/communications/email_support'), form),

  viewSession: (id: Id) => cloud.get<TillSession>(path`session/${id}`),
  // The empty object fills the place of the body, so that `auto_print` goes into the query.
  closeSession: (id: Id, autoPrint = false) =>
    cloud.post<PrintReply>(path`session/${id}/close`, {}, { auto_print: autoPrint }),
  printSession: (id: Id, isHtml?: boolean) =>
    cloud.post<PrintReply>(path`session/${id}/print`, {}, { is_html: isHtml }),
  // The path begins with sessions/, not session/ as in `viewSession`: one letter decides between a
  // `TillDay` and a single `TillSession`. A missing date is sent as null, while `closeLocation`
  // requires one.
  viewLocation: (id: Id, date?: string) =>
    cloud.get<TillDay>(path`sessions/${id}`, { sessions_date: date || null }),
  closeLocation: (id: Id, date: string, autoPrint = false) =>
    cloud.post<PrintReply>(path`sessions/${id}/close`, {}, { sessions_date: date, auto_print: autoPrint }),
  /** `date` may be a range: two dates joined by "__". */
  printLocation: (id: Id, date: string, isHtml?: boolean, isRestResume = false) =>
    cloud.post<PrintReply>(
      path`sessions/${id}/print`,
      {},
      { sessions_date: date, is_html: isHtml, is_rest_resume: isRestResume },
    ),

  // Check twice before using the list: the reply itself may be null, and `till_reasons` may be
  // absent.
  getTillBoundReasons: (isOutbound: boolean) =>
    cloud.get<{ till_reasons?: TillReason[] } | null>(tillBound(isOutbound)),
  // The direction lies in the path and not in the sign of `amount`, which is sent as given.
  addTillBound: (isOutbound: boolean, description: string, amount: number) =>
    cloud.post<TillMovement | null>(tillBound(isOutbound), { description, total_document_amount: amount }),
  // The path starts with the id itself: `deleteTillBound(42)` posts to 42/delete_till_bound.
  deleteTillBound: (id: Id) => cloud.post(path`${id}/delete_till_bound`),
  setTerminalDefaultWorkingCapital: (terminalId: Id, amount: number) =>
    cloud.post(path`terminal/${terminalId}/set_default_working_capital`, { working_capital: amount }),
});

/**
 * One path serves two calls, a get for the reasons and a post for the movement, so changing a name
 * here changes both.
 */
const tillBound = (isOutbound: boolean) => (isOutbound ? 'add_till_outbound' : 'add_till_inbound');
