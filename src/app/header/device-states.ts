import { inject, signal } from '@angular/core';
import { injectLater } from '../core/later';
import { LoadersService } from '../core/overlays/loaders.service';
import type { DeviceButton, DeviceState } from './device-buttons';
import { fetchDeviceTools } from './fetch-device-tools';

/** Which devices answer, as far as the header has asked them. */
export class DeviceStates {
  private readonly loaders = inject(LoadersService);
  private readonly tools = injectLater(fetchDeviceTools);
  private readonly states = signal<ReadonlyMap<string, DeviceState>>(new Map());
  private readonly tested = signal<ReadonlySet<string>>(new Set());

  /** Undefined until the device has answered or kept silent: nobody is alarmed before. */
  stateOf = ({ id }: DeviceButton) => this.states().get(id);
  colorOf = (button: DeviceButton) => {
    const state = this.stateOf(button);
    if (state === undefined) return 'medium';
    return state === 'alert' ? 'warning' : state ? 'success' : 'danger';
  };
  isTested = ({ id }: DeviceButton) => this.tested().has(id);

  /** All at once: a device that is switched off keeps the others from nothing. */
  async check(buttons: readonly DeviceButton[]): Promise<void> {
    const tools = await this.tools().catch(() => null);
    if (!tools) return;
    await Promise.all(
      buttons.map(async (button) => this.set(button, await button.check(tools).catch(() => false))),
    );
  }

  /** A second tap while the first test runs would only print a second page. */
  async test(button: DeviceButton): Promise<void> {
    if (this.isTested(button)) return;
    this.tested.update((ids) => new Set(ids).add(button.id));
    const { success, failure } = button;
    try {
      const state = await button.test(await this.tools());
      this.set(button, state);
      if (state) this.loaders.showSuccessMessage(success.title, success.message);
      else if (failure) this.loaders.handleLoadingMessageError(failure.action, failure.help);
    } catch (error) {
      this.set(button, false);
      if (failure) this.loaders.handleLoadingMessageError(failure.action, error);
    } finally {
      this.tested.update((ids) => without(ids, button.id));
    }
  }

  private set({ id }: DeviceButton, state: DeviceState): void {
    this.states.update((states) => new Map(states).set(id, state));
  }
}

const without = (ids: ReadonlySet<string>, id: string) => new Set([...ids].filter((other) => other !== id));
