/*
 * Asks a running simulator over HTTP and checks the rules it keeps for sessions, settings, sales,
 * documents made from others, tax files and alerts. One simulator serves all tests, but its state
 * is reset and a new token taken before each, so ids and amounts don't carry over from one test to
 * the next. Requests go through one helper that hands back status and reply, which lets a test
 * expect a refusal. Effects are mostly read back through another path than the one that caused
 * them.
 */
import { DocumentNature } from '../src/app/core/enums/documents.ts';
import type { DocumentResponse, NewDocument } from '../src/app/core/records/document.model.ts';
import type { CreditNoteEmission, ReceiptEmission } from '../src/app/core/records/emission.model.ts';
import type { ListPage } from '../src/app/core/records/list-page.model.ts';
import type { Product, ProductRow } from '../src/app/core/records/product.model.ts';
import type { SaftFile, SaftTask } from '../src/app/core/records/saft-file.model.ts';
import type { ServerForm } from '../src/app/core/records/server-form.model.ts';
import type { TillSession } from '../src/app/core/records/till.model.ts';
import type { AuthUser } from '../src/app/core/session/user-record.rules.ts';
import { startSimulator, type Simulator } from './simulator.ts';

let simulator: Simulator;
let token: string;

interface Refused {
  errors: { non_field_errors: string[] };
}

/**
 * The body decides the method: without one it is a GET, and even an empty object makes it a POST.
 * A refusal comes back as a status and doesn't throw; only a broken connection rejects. The
 * reply's type is the caller's claim and is not checked.
 */
async function ask<Reply>(path: string, body?: unknown): Promise<{ status: number; reply: Reply }> {
  const response = await fetch(`${simulator.url}/v2/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { authorization: `Token ${token}`, 'content-type': 'application/json' },
    ...(body ? { body: JSON.stringify(body) } : {}),
  });
  const text = await response.text();
  // An empty answer stays an empty string, since JSON.parse would throw on it.
  return { status: response.status, reply: text && JSON.parse(text) };
}

beforeAll(async () => {
  simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
});
afterAll(() => simulator.close());
beforeEach(() => {
  simulator.control.reset();
  // Taken after the reset, so that the token belongs to the state the test works on.
  token = simulator.control.signIn();
});

it('closes a forgotten till session at the next sign-in and opens the day’s own', async () => {
  const { reply: before } = await ask<AuthUser>('info/?only=session');
  simulator.control.moveClock(26 * 60);
  const { reply: after } = await ask<AuthUser>('login/?full_info=true', {
    username: 'demo@tessaro.test',
    password: 'demo',
  });
  expect(after.app_session_id).not.toBe(before.app_session_id);
  // Both dates come from the same answer, so the test holds on whatever day it runs.
  expect(after.app_session__session_date).toBe(after.today_str);
});

it('refuses a wrong password without ending any session', async () => {
  const { status, reply } = await ask<Refused>('login/?full_info=true', {
    username: 'demo@tessaro.test',
    password: 'x',
  });
  expect([status, reply.errors.non_field_errors.length]).toEqual([400, 1]);
  // The token from before the failed attempt must still be accepted.
  expect((await ask('info/')).status).toBe(200);
});

it('says which required fields are missing, and stores nothing', async () => {
  const { reply: before } = await ask('get-last-customer/');
  const { status, reply } = await ask<Refused>('customer/new/', {
    code: 9999,
    fiscal_country: 1,
    customer_name: '',
  });
  expect(status).toBe(400);
  expect(reply.errors.non_field_errors[0]).toContain('Nome, País');
  // The last customer is the same as before the refused request, so no half-filled record was left
  // behind.
  expect((await ask('get-last-customer/')).reply).toEqual(before);
});

it('offers to disable what it can’t delete', async () => {
  const { reply: product } = await ask<Product>('product/1/');
  expect(product.can_delete).toBe(false);
  // The empty object matters: without a body this would be a GET. The same path accepts the
  // request below once it asks to disable the product.
  expect((await ask('product/1/delete/', {})).status).toBe(400);
  expect(
    (await ask('product/1/delete/', { is_disabled: true, disabled_reason: 'Produto Desactivado' })).status,
  ).toBe(200);
  expect((await ask('product_library/1/')).status).toBe(404);
});

it('hands saved settings and PINs out with the next record', async () => {
  await ask('config/', { pos_use_tips: true });
  await ask('terminal/1/update/', { price_line: 2 });
  await ask('salesman/2/update_pos_pin/', { pos_pin: '7777' });
  const { reply } = await ask<AuthUser>('info/?only=settings');
  expect(reply).toMatchObject({
    config_system__pos_use_tips: true,
    terminal__price_line_id: 2,
    terminal__price_line: 'PVP Esplanada',
  });
  // The list counts from 0, so salesman 2 is expected at index 1.
  expect(reply.salesmen[1]?.pin).toBe('7777');
});

it('breaks the connection after the effect is stored', async () => {
  simulator.control.dropNextAnswer('set-working-capital');
  await expect(ask('set-working-capital/', { working_capital: 50 })).rejects.toThrow();
  // The caller saw only a failure, yet the amount is there: a lost answer doesn't mean that
  // nothing was done.
  expect((await ask<AuthUser>('info/?only=session')).reply.app_session__working_capital).toBe(50);
});

/**
 * The till's amount as the server formats it, such as '4,40 €', hence the comparisons with
 * strings. It takes two requests, because the session's id has to be read first.
 */
const inTill = async (): Promise<string> => {
  const { reply } = await ask<AuthUser>('info/?only=session');
  return (await ask<TillSession>(`session/${reply.app_session_id}/`)).reply.current_till_amount;
};

describe('a sale', () => {
  // The lines come to 0.9 + 1.3 = 2.2, and 5 is handed over, so 2.8 goes back as change and only
  // 2.2 stays in the till.
  const sale = {
    guid: 'a-sale',
    document_nature: DocumentNature.simplified_invoice,
    total_amount: 2.2,
    details: [
      { code: 'CAFE', base_qty: 1, line_unit_value: 0.9 },
      { code: 'PNATA', base_qty: 1, line_unit_value: 1.3 },
    ],
    payments: [{ payment_method: 1, amount_received_currency: 5 }],
  };
  it('becomes another document each time it is sent, and its price stays in the till', async () => {
    const [first, second] = [await ask('sale/new/', sale), await ask('sale/new/', sale)];
    expect(second.reply).not.toEqual(first.reply);
    // Both requests carry the same guid and still count twice: 2 × 2.20 = 4.40.
    expect(await inTill()).toBe('4,40 €');
  });

  // Each change replaces one field of the valid sale and leaves the rest right. The unknown
  // product costs 2.2, for instance, so that the total still fits and only its code is at fault.
  it.each([
    ['a wrong total', { total_amount: 2.21 }],
    ['too little money', { payments: [{ payment_method: 1, amount_received_currency: 2 }] }],
    ['change from a card', { payments: [{ payment_method: 2, amount_received_currency: 5 }] }],
    ['an unknown product', { details: [{ code: 'NADA', base_qty: 1, line_unit_value: 2.2 }] }],
  ])('is refused for %s', async (_fault, change) => {
    expect((await ask('sale/new/', { ...sale, ...change })).status).toBe(400);
    expect(await inTill()).toBe('0,00 €');
  });
});

describe('a document made from another', () => {
  const lines = [{ code: 'AGUA33', base_qty: 3, line_unit_value: 1 }];
  const emit = async (document_nature: DocumentNature, more = {}): Promise<number> =>
    (await ask<NewDocument>('sale/new/', { document_nature, details: lines, party_id: 2, ...more })).reply.id;
  const stockOf = async (): Promise<number> => {
    const { reply } = await ask<ListPage<ProductRow>>('products/?&search=AGUA33');
    return reply.results[0]?.physical_qty ?? 0;
  };

  it('gives money and goods back once, until it is annulled', async () => {
    const sale = await emit(DocumentNature.invoice_receipt, { payments: [{ payment_method: 1 }] });
    // Read after the sale, so the differences below count only what the credit note moves.
    const stock = await stockOf();
    const path = `sale/${sale}/emit-credit-note/`;
    const refund = (base_qty: number) =>
      ask<{ id: number }>(path, {
        details: [{ id: 1, base_qty }],
        emission_reason: 'Troca',
        payment_method: 1,
      });

    const { reply: note } = await refund(2);
    // Of 3 units at 1 each, 2 are given back: the till goes from 3 to 1 and the stock rises by 2.
    expect([await inTill(), (await stockOf()) - stock]).toEqual(['1,00 €', 2]);
    // One unit is left to refund, so another 2 are refused; the sale itself can't be annulled
    // either while its credit note stands.
    expect((await refund(2)).status).toBe(400);
    expect((await ask(`sale/${sale}/annul/`, { change_reason: '1' })).status).toBe(400);

    await ask(`sale/${note.id}/annul/`, { change_reason: '1' });
    expect([await inTill(), (await stockOf()) - stock]).toEqual(['3,00 €', 0]);
    // A GET on the same path tells what can still be refunded, which is all 3 again.
    expect((await ask<CreditNoteEmission>(path)).reply.available_dt_details?.[0]?.base_qty).toBe(3);
  });

  it('settles an invoice bit by bit, never beyond what is owed', async () => {
    const path = `sale/${await emit(DocumentNature.invoice)}/emit-receipt/`;
    const pay = (total_received_amount: number) =>
      ask<{ id: number }>(path, { total_received_amount, payment_method: 1 });
    const { reply: receipt } = await pay(2);
    // After 2 of 3 are paid, 1 is owed, and a single cent more is refused.
    expect((await pay(1.01)).status).toBe(400);
    await pay(1);
    expect((await ask(path)).reply).toMatchObject({ is_paid: true, total_due_amount: 0 });
    await ask(`receipt/${receipt.id}/annul/`, { change_reason: '1' });
    // Annulling the first receipt brings back its 2, while the later payment of 1 still counts.
    expect((await ask<ReceiptEmission>(path)).reply.total_due_amount).toBe(2);
  });

  it('invoices a guide, whose goods have left already', async () => {
    const guide = await emit(DocumentNature.transport_guide);
    // Read after the guide has taken its goods, so an invoice that took them again would show as a
    // difference.
    const stock = await stockOf();
    const path = `guide/${guide}/emit-sale/`;
    const invoice = { details: [{ id: 1, base_qty: 3 }], target_document_nature: '303', payment_method: 1 };
    expect((await ask(path, invoice)).status).toBe(200);
    expect(await stockOf()).toBe(stock);
    expect((await ask<DocumentResponse>(`sale/${guide}/`)).reply.document?.is_converted).toBe(true);
    // A guide is converted once; the same request is refused the second time.
    expect((await ask(path, invoice)).status).toBe(400);
  });
});

it('makes one tax file of a month, however often it is asked whether it is ready', async () => {
  const { reply: form } = await ask<Required<ServerForm>>('emit-saft/');
  // The period is the one the form proposes, so the test names no month of its own.
  const { saft_file_type, file_year, file_month } = form.instance;
  const { reply: task } = await ask<{ task_id: string }>('emit-saft/', {
    saft_file_type,
    file_year,
    file_month,
  });
  const states: string[] = [];
  // The polls run one after another, as the expected states depend on their order: the first finds
  // the task running, the later ones find it completed.
  for (let poll = 0; poll < 4; poll += 1)
    states.push((await ask<SaftTask>(`check-saft/${task.task_id}/`)).reply.saft_status);
  expect(states).toEqual(['running', 'completed', 'completed', 'completed']);
  const { reply: files } = await ask<ListPage<SaftFile>>('safts/');
  expect(files.results.map((file) => file.file_month)).toEqual([file_month]);
});

it('reminds of guides that the tax authority does not know, until they are communicated', async () => {
  const alerts = async (): Promise<string[]> =>
    ((await ask<AuthUser>('info/')).reply.alerts ?? []).map(({ id }) => id ?? '');
  expect(await alerts()).toEqual([]);
  await ask('sale/new/', {
    document_nature: DocumentNature.transport_guide,
    details: [{ code: 'CAFE', base_qty: 1 }],
  });
  expect(await alerts()).toEqual(['communicate-pending-invoices']);
  // Sent without a body, so it is a GET that nevertheless changes state: the alert is gone
  // afterwards.
  const { reply } = await ask('bulk-communicate-pos-docs/');
  expect(reply).toEqual({ total_selected: 1, total_communicated: 1 });
  expect(await alerts()).toEqual([]);
});
