/*
 * Draws one block of buttons per kind of hardware and fills it with devices fetched from the API.
 * A load runs at construction and again whenever the 'settings' stream of RecordChanges emits. The
 * add, menu and delete buttons hand over to HardwareSettingsService and start no reload here, so
 * the list follows a change through that stream alone. Below the blocks, a layout button appears
 * for each direction that RestaurantLayoutService currently allows.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Hardware } from '../../core/records/hardware.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { HARDWARE_KINDS, type HardwareType } from '../../settings/hardware/hardware-kinds.rules';
import { HardwareSettingsService } from '../../settings/hardware/hardware-settings.service';
import { RestaurantLayoutService } from '../../settings/restaurant-layout.service';

/** The devices of the company of whoever is signed in, each with its menu and its delete key. */
@Component({
  selector: 'app-section-hardware',
  template: `
    @for (kind of kinds; track kind.type) {
      <section [attr.aria-label]="kind.label">
        <button type="button" class="tk-key color-primary" (click)="hardware.openAddHardware(kind.type)">
          Add: {{ kind.label }}
        </button>
        @for (device of devices()[kind.type]; track device.id) {
          <button
            type="button"
            class="tk-key"
            (click)="hardware.openHardwareActions(device.id, kind.label, kind.type)"
          >
            {{ device.description }}
          </button>
          <button
            type="button"
            class="tk-key ink-danger"
            (click)="hardware.askDeleteHardware(device.id, device.description)"
          >
            Delete: {{ device.description }}
          </button>
        }
      </section>
    }
    @for (toTraditional of [true, false]; track toTraditional) {
      @if (layout.canUpdateToNewRestaurantLayout(toTraditional)) {
        <button type="button" class="tk-key" (click)="layout.switchToNewRestaurantLayout(toTraditional)">
          Other restaurant layout
        </button>
      }
    }
  `,
  styles: `
    section {
      display: flex;
      flex-wrap: wrap;
      gap: var(--tk-gap);
      margin-bottom: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HardwareSection {
  protected readonly hardware = inject(HardwareSettingsService);
  protected readonly layout = inject(RestaurantLayoutService);
  private readonly apiRoutes = inject(ApiRoutesService);

  /**
   * Object.entries turns the keys into strings, so Number restores the numeric type that the API
   * call and the devices map are keyed by.
   */
  protected readonly kinds = Object.entries(HARDWARE_KINDS).map(([type, { label }]) => ({
    type: Number(type) as HardwareType,
    label,
  }));
  /**
   * Partial because a kind has no entry until its first answer arrives; its block then shows the
   * add button alone.
   */
  protected readonly devices = signal<Partial<Record<HardwareType, Hardware[]>>>({});

  constructor() {
    // takeUntilDestroyed without an argument needs an injection context, so this chain has to stay
    // in the constructor or a field initialiser.
    inject(RecordChanges)
      .of('settings')
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.load());
    void this.load();
  }

  private async load(): Promise<void> {
    // Kinds are fetched one after another, each asking for 50, so blocks fill in the order of
    // kinds.
    for (const { type } of this.kinds) {
      const { results } = await this.apiRoutes.getHardwares(type, 50);
      // A new object makes the signal notify; the spread keeps the kinds already loaded.
      this.devices.update((all) => ({ ...all, [type]: results }));
    }
  }
}
