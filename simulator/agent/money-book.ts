/** Money that a payment device took from a customer, in cents; what it gave back is negative. */
interface Movement {
  at: string;
  /** Number of the device's transaction or operation. */
  operation: number;
  cents: number;
}

/** What really happened to the customers' money, whatever the till came to know of it. */
export class MoneyBook {
  readonly movements: Movement[] = [];

  write(now: Date, operation: number, cents: number): void {
    this.movements.push({ at: now.toISOString(), operation, cents });
  }

  /** What the device has taken and not given back: in all, or in one operation. */
  balance(operation?: number): number {
    return this.movements
      .filter((movement) => operation === undefined || movement.operation === operation)
      .reduce((sum, { cents }) => sum + cents, 0);
  }
}
