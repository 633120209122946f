import { inject, Injectable } from '@angular/core';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { Preferences } from '../../core/platform/preferences';
import { DatesService } from '../../core/formats/dates.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { InTurn } from '../../core/utils/in-turn';
import { DevicesService } from '../../devices/devices.service';
import { MasterConnectionService } from '../store/master-connection.service';
import { saleKeys } from '../store/sale-keys';
import { nextOrderNumber, orderNumberText, readOrderNumber } from './order-number.rules';

/**
 * A waiter feels it with every order. It is enough where the others are about as slow as this till: the second reading
 * takes its time, too.
 */
const LONGEST_WAIT = 500;
const ATTEMPTS = 5;

/** Numbers the kitchen orders of a location, whichever of its terminals sends them. */
@Injectable({ providedIn: 'root' })
export class OrderNumbersService {
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly master = inject(MasterConnectionService);
  private readonly inTurn = new InTurn();

  /**
   * The next number as four digits, or an empty text when it can't be known. A master station that keeps silent never
   * starts the count anew: the kitchen would get the same ones again in mid-service. Rejects with `Cancelled` without
   * the master station, which has to store the order too; the operator has read so.
   */
  async incrementSaleOrderNumber(): Promise<string> {
    const number = await this.inTurn
      .run('', () => this.next())
      .catch((error: unknown) => {
        if (isCancelled(error)) throw error;
        return 0;
      });
    return number ? String(number).padStart(4, '0') : '';
  }

  private async next(): Promise<number> {
    const terminal = this.settings.locationPosUseMultiStation ? String(this.settings.terminalId) : '';
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      const begun = performance.now();
      const next = nextOrderNumber(readOrderNumber(await this.read()), this.day);
      await this.write(orderNumberText({ ...next, terminal }));
      if (!terminal || !this.areNumbersShown) return next.number;

      // The store can't count: of two terminals that took the same number, the one that wrote last keeps it. Another one
      // needs about as long as this one from reading the last number to writing its own.
      await delay(Math.min(performance.now() - begun, LONGEST_WAIT));
      const last = readOrderNumber(await this.read());
      if (last?.number !== next.number || last.terminal === terminal) return next.number;
    }
    return 0;
  }

  /** Cooks read it on their tickets or displays: elsewhere nobody notices that two orders have the same one. */
  private get areNumbersShown(): boolean {
    return this.settings.posUseOrderNumbers || this.settings.posUseOrdersKds;
  }

  private get day() {
    const tomorrow = this.dates.getLocalDateStr(this.dates.getDateAddDays(1));
    return {
      now: this.dates.getLocalDateTimeStr(true),
      nextBoundary: `${tomorrow} ${this.settings.workdayChangeTime}`,
      startsAnewDaily: this.settings.posResetOrderNumbersDaily,
    };
  }

  private async read(): Promise<string | null> {
    const key = saleKeys.lastOrderNumber(this.settings);
    const { value: own } = await Preferences.get({ key });
    if (!this.settings.locationPosUseMultiStation) return own;
    const ask = () => this.insisting(() => this.devices.getPosLastOrderNumber(key));
    // The agent fails over a number that it doesn't have, but also over one that it has. A till that has counted before
    // knows that there is one, and at worst goes on from its own.
    return (await ask()) ?? (own && ((await ask()) ?? own));
  }

  private async write(value: string): Promise<void> {
    const key = saleKeys.lastOrderNumber(this.settings);
    const remembered = Preferences.set({ key, value });
    if (!this.settings.locationPosUseMultiStation) return remembered;
    await remembered.catch(() => undefined);
    await this.insisting(() => this.devices.setPosLastOrderNumber(key, value));
  }

  /** Asks once more when the master station was away for a moment only. */
  private async insisting<T>(ask: () => Promise<T>): Promise<T> {
    try {
      return await ask();
    } catch {
      if (!(await this.master.checkServerConnection())) throw new Cancelled();
      return ask();
    }
  }
}
