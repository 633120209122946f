import { HttpClient } from '@angular/common/http';
import { inject, Injectable, signal } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { ConnectionStatus, NetworkPlugin } from '@capacitor/network';
import { NetworkWeb } from '@capacitor/network/dist/esm/web';
import { firstValueFrom, timeout } from 'rxjs';
import { Cancelled } from '../cancelled';
import { environment } from '../environment';
import { LoadersService } from '../overlays/loaders.service';
import { PlatformService } from './platform.service';

// Not by the plug-in's own entrance, which fetches the half for browsers when the network may have gone. Its version is
// pinned in package.json, since a newer one may keep that half elsewhere.
const Network = registerPlugin<NetworkPlugin>('Network', { web: () => new NetworkWeb() });

/** A connection that swallows everything is none; without this limit the browser would wait for minutes. */
const ANSWERS_WITHIN = 5000;
/** The browser says when its own line is back, but not when the one behind the router is. */
const LOOKS_AGAIN_AFTER = 10_000;

/** Holds one listener's removal: filling it again first ends what it held. */
class Slot {
  private remove: (() => void) | null = null;

  keep(remove: (() => void) | { unsubscribe(): void }): void {
    this.clear();
    this.remove = typeof remove === 'function' ? remove : () => remove.unsubscribe();
  }

  clear(): void {
    const remove = this.remove;
    this.remove = null;
    remove?.();
  }
}

/** Whether the cloud service can be reached from here. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  private readonly http = inject(HttpClient);
  private readonly loaders = inject(LoadersService);
  private readonly platformService = inject(PlatformService);

  private readonly status = signal<ConnectionStatus | null>(null);
  private startedReadings = 0;
  private finishedReading = 0;
  private latest = { startedAt: -Infinity, done: Promise.resolve() };
  private nextLook?: ReturnType<typeof setTimeout>;
  private notice: Promise<boolean> | null = null;

  readonly networkStatus = this.status.asReadonly();
  readonly networkListener = new Slot();

  get isNetworkConnected(): boolean {
    return this.status()?.connected ?? false;
  }

  get isNetworkWifi(): boolean {
    return this.isNetworkConnected && this.status()?.connectionType === 'wifi';
  }

  get isNetworkCellular(): boolean {
    return this.isNetworkConnected && this.status()?.connectionType === 'cellular';
  }

  get isNetworkUnknown(): boolean {
    return this.isNetworkConnected && ['none', 'unknown'].includes(this.status()?.connectionType ?? '');
  }

  resetNetworkStatus(): Promise<void> {
    this.latest = { startedAt: performance.now(), done: this.read() };
    return this.latest.done;
  }

  /** Whether the network is there, by a reading that is not older than the given moment (`performance.now()`). */
  async isConnectedSince(moment: number): Promise<boolean> {
    await (this.latest.startedAt < moment ? this.resetNetworkStatus() : this.latest.done);
    return this.isNetworkConnected;
  }

  async setupNetworkListener(): Promise<void> {
    // The first reading may take long on a dead connection, which may come back meanwhile.
    const reading = this.resetNetworkStatus();
    const listener = await Network.addListener('networkStatusChange', () => void this.resetNetworkStatus());
    this.networkListener.keep(() => void listener.remove());
    await reading;
  }

  /** Takes a new reading; resolves whether the till is online, after the operator has read the notice when it is not. */
  async checkNetworkStatus(silent = false): Promise<boolean> {
    await this.resetNetworkStatus();
    if (!this.isNetworkConnected && !silent) await this.showNetworkStatusNotConnected();
    return this.isNetworkConnected;
  }

  /** For each sale: nobody waits once more for a line that was dead a moment ago. It is looked at again all the time. */
  async isStillThere(): Promise<boolean> {
    return this.status()?.connected !== false && this.checkNetworkStatus(true);
  }

  /**
   * For what can't be undone without a network. Rejects with `Cancelled` once the operator has read that there is none.
   * `knownFor`: a reading may be so many milliseconds old, unless it found no network: that may be back.
   */
  async requireNetwork(knownFor = 0): Promise<void> {
    const since = performance.now() - (this.isNetworkConnected ? knownFor : 0);
    const isOnline = await this.loaders.showWhenSlow(
      'A Verificar Ligação à Internet...<br>Por Favor Aguarde.',
      () => this.isConnectedSince(since),
    );
    if (isOnline) return;
    await this.showNetworkStatusNotConnected();
    throw new Cancelled();
  }

  /** Several requests fail together: they share one notice. */
  async showNetworkStatusNotConnected(): Promise<void> {
    this.notice ??= this.loaders.confirmActionAlert(
      'Sem Ligação à Internet!',
      'Por favor verifique a ligação de internet e tente novamente.',
      { confirmText: 'Ok, Compreendi!' },
    );
    await this.notice;
    this.notice = null;
  }

  /** Readings overlap: a slow old one never overwrites what a newer one has found. */
  private async read(): Promise<void> {
    const reading = ++this.startedReadings;
    const status = await Network.getStatus().catch(() => ({
      connected: true,
      connectionType: 'unknown' as const,
    }));
    const connected = status.connected && (!this.platformService.isWeb || (await this.isCloudReachable()));
    if (reading < this.finishedReading) return;
    this.finishedReading = reading;
    if (connected !== this.status()?.connected)
      console.info(`-> INTERNET CONNECTION: ${connected ? 'ON' : 'OFF'}`);
    this.status.set({ ...status, connected });
    clearTimeout(this.nextLook);
    if (!connected) this.nextLook = setTimeout(() => void this.resetNetworkStatus(), LOOKS_AGAIN_AFTER);
  }

  private async isCloudReachable(): Promise<boolean> {
    try {
      const probe = this.http.get(`${environment.BASE_URL}/api/status/`, { responseType: 'text' });
      await firstValueFrom(probe.pipe(timeout(ANSWERS_WITHIN)));
      return true;
    } catch {
      return false;
    }
  }
}
