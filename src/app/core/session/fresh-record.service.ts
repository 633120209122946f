import { effect, inject, Injectable, Injector, untracked } from '@angular/core';
import { Cancelled, isCancelled } from '../cancelled';
import { ErrorNetworkType, UserInfoSection } from '../enums';
import { NavService } from '../navigation/nav.service';
import { Dialogs } from '../overlays/dialogs.service';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { onWaking } from '../platform/waking';
import { delay } from '../utils';
import { AuthService } from './auth.service';
import { companyDay, isRecordOutdated, mayRecordChange, SPREAD } from './freshness.rules';
import { Settings } from './settings';
import { wallClock } from './till-session.rules';
import { UserRecordStore } from './user-record.store';

const LOOKS_EVERY = 10_000;
const LOOKS_FOR_PAUSE_EVERY = 1000;
const TRIES_AGAIN_AFTER = 60_000;
const LONGEST_PAUSE = 60 * TRIES_AGAIN_AFTER;

/**
 * Keeps the user record of a till that stays signed in for weeks up to date: prices, taxes, people, rights and settings
 * change meanwhile. `freshness.rules.ts` says when it is read, and when that may take effect. Nobody notices anything of
 * it: without a connection, the till goes on with what it has.
 */
@Injectable({ providedIn: 'root' })
export class FreshRecordService {
  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);
  private readonly injector = inject(Injector);
  private readonly loaders = inject(LoadersService);
  private readonly nav = inject(NavService);
  private readonly network = inject(NetworkService);
  private readonly settings = inject(Settings);
  private readonly store = inject(UserRecordStore);

  private lookedAt = -Infinity;
  private cameAt = -Infinity;
  private touchedAt = -Infinity;
  private asksFrom = -Infinity;
  /** Grows with each failure: a service that has trouble is not asked by all tills, every minute. */
  private pauseAfterFailure = TRIES_AGAIN_AFTER;
  private offlineSince: number | null = null;
  /** After an outage all tills have a connection again in the same moment: they ask one after the other. */
  private turnAt = -Infinity;
  private isReading = false;
  private share = Math.random();

  watch(end: AbortSignal): void {
    const look = () => void this.look(end);
    const came = () => {
      this.cameAt = Date.now();
      // Whoever comes doesn't wait for his turn.
      this.offlineSince = null;
      this.turnAt = -Infinity;
      look();
    };
    const touched = () => {
      this.touchedAt = Date.now();
      // Whoever comes to the lock, or is asked for his name on a telephone, may be new, or have a new PIN.
      if (!this.settings.isSomebodyHere) came();
    };
    touched();
    for (const type of ['pointerdown', 'keydown'])
      addEventListener(type, touched, { capture: true, passive: true, signal: end });
    onWaking(came, end);
    const identified = () => void (this.settings.activeSalesmanId && untracked(came));
    const lock = effect(identified, { injector: this.injector });
    const timer = setInterval(look, LOOKS_EVERY);
    end.addEventListener('abort', () => {
      lock.destroy();
      clearInterval(timer);
    });
  }

  /** A PIN was refused that may be new: the next touch at the lock has the record read, unless that was done just now. */
  doubtPins(): void {
    if (Date.now() - this.auth.readAt > TRIES_AGAIN_AFTER) this.auth.readAt = 0;
  }

  private async look(end: AbortSignal): Promise<void> {
    const now = Date.now();
    if (now < this.lookedAt) this.beginAnew(now);
    this.lookedAt = now;
    if (!this.isOnline(now) || this.isReading || now < Math.max(this.asksFrom, this.turnAt)) return;
    if (this.loaders.isErrorVisible) return;
    if (this.isTillMissing()) void this.tellThatTillIsClosed();
    if (!this.isOutdated(now)) return;
    this.isReading = true;
    try {
      await this.read(end);
    } finally {
      this.isReading = false;
      this.share = Math.random();
    }
  }

  private isOnline(now: number): boolean {
    const isOnline = this.network.isNetworkConnected;
    if (isOnline && this.offlineSince !== null && now - this.offlineSince > TRIES_AGAIN_AFTER)
      this.turnAt = now + this.share * SPREAD;
    this.offlineSince = isOnline ? null : (this.offlineSince ?? now);
    return isOnline;
  }

  /** The clock was set back: the till would wait until it is again as late as when something has happened last. */
  private beginAnew(now: number): void {
    this.cameAt = this.touchedAt = this.asksFrom = this.turnAt = now;
    this.auth.readAt = 0;
  }

  private async read(end: AbortSignal): Promise<void> {
    const session = this.store.session();
    const pause = (length = 0) => this.pause(end, length);
    try {
      await this.auth.refresh(UserInfoSection.all, { mayChange: pause });
      this.pauseAfterFailure = TRIES_AGAIN_AFTER;
      if (this.settings.hasAccessPos) return;
    } catch (error) {
      this.asksFrom = Date.now() + this.pauseAfterFailure;
      this.pauseAfterFailure = Math.min(2 * this.pauseAfterFailure, LONGEST_PAUSE);
      if (!isCancelled(error) || session.aborted || end.aborted) return;
    }
    // The session was ended, or its user shut out: better to hear it now than when a customer pays.
    await pause().then(
      () => this.auth.loadUser(true, UserInfoSection.app_session),
      () => undefined,
    );
  }

  /**
   * Another station has closed this till, or the whole day. Who cooks or only takes orders needs none, and who has a table
   * or sale open finishes it first: else his guests would wait for what he was about to order.
   */
  private isTillMissing(): boolean {
    const { companyCode, appSessionId, terminalPosTakesPayments, terminalPosUseLayoutKds } = this.settings;
    // Without a company, somebody is just signing out.
    const needsTill = companyCode && terminalPosTakesPayments && !terminalPosUseLayoutKds;
    return !!needsTill && !appSessionId && !this.nav.isSaleOpen() && this.mayChange(0);
  }

  /**
   * Better now than when a customer pays, unless a new session has begun meanwhile. While the cloud service is out of reach
   * nobody could begin one, nor get back in here.
   */
  private async tellThatTillIsClosed(): Promise<void> {
    const isHeard = await this.auth.refresh(UserInfoSection.app_session).then(() => true, isCancelled);
    if (!isHeard) this.asksFrom = Date.now() + TRIES_AGAIN_AFTER;
    else if (this.isTillMissing()) await this.loaders.showErrorNetworkModal(ErrorNetworkType.denied, true);
  }

  private isOutdated(now: number): boolean {
    const { readAt } = this.auth;
    const { cameAt, touchedAt } = this;
    const { companyZone, workdayChangeTime } = this.settings;
    const dayAt = (moment: number) => companyDay(wallClock(companyZone, new Date(moment)), workdayChangeTime);
    return isRecordOutdated({ now, readAt, cameAt, touchedAt }, dayAt, this.share);
  }

  private async pause(end: AbortSignal, length: number): Promise<void> {
    while (!end.aborted && !this.mayChange(length)) await delay(LOOKS_FOR_PAUSE_EVERY);
    if (end.aborted) throw new Cancelled();
  }

  private mayChange(length: number): boolean {
    return mayRecordChange(
      { now: Date.now(), touchedAt: this.touchedAt },
      {
        isCustomerBusy: this.nav.isCustomerBusy(),
        isLocked: !this.settings.isSomebodyHere,
        isAtDialog: this.dialogs.isAnyOpen() || this.loaders.indicator.busy() !== null,
        length,
      },
    );
  }
}
