import { MoneyBook } from '../agent/money-book.ts';
import { CASH_MACHINE_LOGIN } from '../data/tables.ts';

/** Coins and notes that it takes, in cents, the largest first: so it pays out too. */
const PIECES = [5000, 2000, 1000, 500, 200, 100, 50, 20, 10, 5, 2, 1] as const;
const SMALLEST_NOTE = 500;
const [FULL, LOW, AT_START] = [100, 10, 40];

/** `busy` with an operation of somebody else; `jammed` when the next piece gets stuck. */
export type CashMachineCondition = 'ready' | 'busy' | 'jammed' | 'open' | 'off';

enum State {
  running = 2,
  done = 4,
  cancelled = 5,
  failed = 6,
}

interface Operation {
  operation_id: number;
  state: State;
  /** All in cents. */
  amount: number;
  total_in: number;
  total_out: number;
  fail_reason?: number;
  fail_error?: string;
}

/** What every answer is wrapped in; a code above 1 is a refusal, but means nothing in a report. */
interface Envelope {
  code: number;
  messages: string[] | null;
  data?: unknown;
}

const refused = (message: string): Envelope => ({ code: 2, messages: [message] });
const accepted = (data: unknown): Envelope => ({ code: 1, messages: null, data });
/** Amounts are texts in a report, and what is zero is left empty. */
const text = (cents: number) => (cents ? String(cents) : null);

/**
 * Takes coins and notes from the customer, gives change, and pays out. The shop has one. It tells tills no more than they
 * may count on.
 */
export class CashMachine {
  condition: CashMachineCondition = 'ready';
  readonly book = new MoneyBook();
  private readonly operations: Operation[] = [];
  private readonly stock = new Map<number, number>(PIECES.map((piece) => [piece, AT_START]));

  knows(authorization = ''): boolean {
    const { api_auth_username: user, api_auth_password: password } = CASH_MACHINE_LOGIN;
    return authorization === `Basic ${Buffer.from(`${user}:${password}`).toString('base64')}`;
  }

  start(amount: number): Envelope {
    if (this.isBusy) return refused('A máquina está ocupada.');
    if (!Number.isInteger(amount) || amount <= 0) return refused('Montante inválido.');
    const operation_id = this.operations.length + 1;
    this.operations.push({ operation_id, state: State.running, amount, total_in: 0, total_out: 0 });
    return accepted({ operation: { operation_id } });
  }

  /** Pays out at once, as far as its change goes. */
  startDispense(amount: number, now: Date): Envelope {
    const answer = this.start(amount);
    if (answer.code > 1) return answer;
    const operation = this.current!;
    if (this.condition === 'jammed' || !this.payOut(operation, amount, now)) this.fail(operation, now);
    else operation.state = State.done;
    return answer;
  }

  read(id: number): Envelope {
    const operation = this.operations[id - 1];
    if (!operation) return refused('Operação desconhecida.');
    const { state, amount, total_in, total_out, fail_reason, fail_error } = operation;
    // A payment counts as cancelled before what was inserted has come back.
    const given = state > State.done ? 0 : total_out;
    const report = { state, amount: text(amount), total_in: text(total_in), total_out: text(given) };
    return { ...refused('Ver operação.'), data: { operation: { ...report, fail_reason, fail_error } } };
  }

  /** What has ended stays as it ended. */
  cancel(id: number, now: Date): void {
    const operation = this.operations[id - 1];
    if (operation?.state === State.running) this.stop(operation, State.cancelled, now);
  }

  /** A coin or note. The slot is closed while no payment runs. */
  insert(piece: number, now: Date): void {
    const operation = this.current;
    if (!operation || !this.stock.has(piece)) return;
    if (this.condition === 'jammed') {
      this.fail(operation, now);
      return;
    }
    this.move(operation, piece, 1, now);
    operation.total_in += piece;
    const change = operation.total_in - operation.amount;
    if (change < 0) return;
    if (this.payOut(operation, change, now)) operation.state = State.done;
    else this.fail(operation, now);
  }

  status(): Envelope {
    return accepted({
      busy: this.isBusy || null,
      hardware_info: { api_version: '2.1' },
      hardware_state: {
        sensors: this.condition === 'open' ? { front_door_open: true } : null,
        motors: this.condition === 'jammed' ? { sorter_motor_error: true } : null,
      },
      denominations: this.inventory(),
    });
  }

  inventory(): unknown[] {
    return PIECES.map((denomination) => ({
      denomination,
      recycler: true,
      device_type: denomination >= SMALLEST_NOTE ? 2 : 1,
      status: 1,
      recycler_count: this.stock.get(denomination),
      recycler_min_lvl: LOW,
      recycler_max: FULL,
    }));
  }

  /** For the desk page. */
  shown(): Record<string, unknown> {
    const { condition, book } = this;
    return { condition, operation: this.operations.at(-1), movements: book.movements, pieces: PIECES };
  }

  /** What a customer has yet to insert, in cents. */
  get due(): number {
    return this.current ? this.current.amount - this.current.total_in : 0;
  }

  private get current(): Operation | undefined {
    return this.operations.find(({ state }) => state === State.running);
  }

  private get isBusy(): boolean {
    return this.condition === 'busy' || this.current !== undefined;
  }

  private fail(operation: Operation, now: Date): void {
    this.stop(operation, State.failed, now);
    Object.assign(operation, { fail_reason: 6, fail_error: 'PEÇA ENCRAVADA' });
  }

  /** What was inserted comes back. */
  private stop(operation: Operation, state: State, now: Date): void {
    this.payOut(operation, operation.total_in - operation.total_out, now);
    operation.state = state;
  }

  /** Gives nothing when it lacks the pieces. */
  private payOut(operation: Operation, amount: number, now: Date): boolean {
    const given: number[] = [];
    let rest = amount;
    for (const piece of PIECES) {
      const count = Math.min(Math.floor(rest / piece), this.stock.get(piece)!);
      given.push(...Array<number>(count).fill(piece));
      rest -= count * piece;
    }
    if (rest > 0) return false;
    for (const piece of given) this.move(operation, piece, -1, now);
    operation.total_out += amount;
    return true;
  }

  private move({ operation_id }: Operation, piece: number, count: 1 | -1, now: Date): void {
    this.stock.set(piece, this.stock.get(piece)! + count);
    this.book.write(now, operation_id, piece * count);
  }
}
