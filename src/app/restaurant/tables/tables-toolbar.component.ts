/*
 * Draws the bar above the tables on a waiter's device and turns a choice from its menu into either
 * an armed mode or an action that runs at once. An armed mode is written to the shared
 * `TablesState`, from which the tables and the label in the bar are both derived, so the bar keeps
 * no copy of its own. Arming and disarming take the same path: set the mode, then load the tables
 * again. `TablesState` is not provided in root, so the bar must sit under the same provider as the
 * screen whose tables it changes.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { IconComponent } from '../../core/icons/icon.component';
import { TablesAction } from '../../core/enums/tables';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { WaiterBarComponent } from '../waiter-bar.component';
import { REGISTER, type TableMode } from './table-mode';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';
import { ZoneActions } from './zone-actions';

/**
 * `label` names the key that disarms, while `title` and `text` fill the question asked before
 * arming. `mode` goes into the state as this very object, so nothing may change it in place.
 */
interface Armed {
  mode: TableMode;
  label: string;
  title: string;
  text: string;
}

/** What a waiter arms first, and does with the table that he touches next. */
const ARMED: Record<string, Armed> = {
  consult: {
    mode: { is: TablesAction.emit_table_consult },
    label: 'Sub-Total',
    title: 'Indique Mesa para Sub-Total',
    text: 'Por favor seleccione a mesa que pretende imprimir Sub-Total.',
  },
  'digital-consult': {
    mode: { is: TablesAction.emit_table_consult, digital: true },
    label: 'Pedir Conta',
    title: 'Indique Mesa para Pedir Conta',
    text: 'Por favor seleccione a mesa que pretende pedir conta.',
  },
  transfer: {
    mode: { is: TablesAction.table_transfer },
    label: 'Transferir',
    title: 'Indique Mesa a Transferir',
    text: 'Para iniciar a transferência, por favor seleccione as mesas de origem e destino.',
  },
  cancel: {
    mode: { is: TablesAction.table_delete },
    label: 'Cancelar',
    title: 'Indique Mesa a Cancelar',
    text: 'Por favor seleccione a mesa que pretende cancelar.',
  },
};

/**
 * A value that is also a key of `ARMED` arms a mode; the others must be `TablesAction` values,
 * because `openMenu` hands them straight to `ZoneActions`. A new entry that arms something
 * therefore needs its twin in `ARMED`.
 */
const MENU = [
  { type: 'header', text: 'Acções' },
  { value: 'consult', text: 'Imprimir Sub-Total', icon: 'print-outline' },
  { value: 'digital-consult', text: 'Pedir Conta', icon: 'receipt-outline' },
  { value: 'transfer', text: 'Transferir Mesa', icon: 'swap-horizontal-outline' },
  { value: TablesAction.last_sale, text: 'Última Venda', icon: 'document-text-outline' },
  { value: 'cancel', text: 'Cancelar Mesa', icon: 'trash-outline', iconColor: 'danger' as const },
  { type: 'header', text: 'Menu' },
  { value: TablesAction.table_salesman, text: 'Alterar Vendedor', icon: 'person-circle-outline' },
  { value: TablesAction.home, text: 'Voltar ao Início', icon: 'home-outline' },
];

/** Above the tables of a waiter's device, in place of the keys below them. */
@Component({
  selector: 'component-tables-toolbar',
  imports: [IconComponent, WaiterBarComponent],
  template: `
    <component-waiter-bar
      back="Início"
      [isConnected]="!state.isOutdated()"
      (backClick)="nav.gotoHome()"
      (menuClick)="openMenu()"
      (connected)="loader.load()"
    >
      @if (settings.posUseSalesmanAuthentication) {
        <button
          type="button"
          class="tk-key is-clear salesman"
          (click)="actions.run(TablesAction.table_salesman)"
        >
          <span class="tk-cut ink-{{ settings.activeSalesman ? 'success' : 'danger' }}">
            {{ settings.activeSalesman || 'Vendedor ?' }}
          </span>
        </button>
      }
      <span class="tk-space"></span>
      @if (armed(); as label) {
        <button type="button" class="tk-key is-outline color-danger armed" (click)="disarm()">
          <tk-icon name="close-outline" aria-hidden="true" />{{ label }}
        </button>
      }
    </component-waiter-bar>
  `,
  styles: `
    .salesman {
      min-width: 0;
    }
    .armed {
      flex: none;
    }
    .tk-space {
      flex: 1;
    }
    /* Of his name one letter would be left. */
    @media (max-width: 480px) {
      .salesman:has(~ .armed) {
        display: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TablesToolbarComponent {
  protected readonly actions = inject(ZoneActions);
  protected readonly nav = inject(NavService);
  protected readonly settings = inject(Settings);
  protected readonly state = inject(TablesState);
  protected readonly loader = inject(TablesLoader);
  private readonly loaders = inject(LoadersService);
  private readonly selectors = inject(SelectorsService);
  /**
   * A template sees just the members of its class, so the enum has to be one of them.
   */
  protected readonly TablesAction = TablesAction;

  /**
   * Both kinds of sub-total share one `is`, and a search by `is` alone would stop at `consult` and
   * show "Sub-Total" for a digital one; hence the separate test. A transfer keeps its label once
   * its origin is known, since `from` is not compared. Modes without an entry in `ARMED` give
   * undefined, and the key is not drawn.
   */
  protected readonly armed = computed(() => {
    const mode = this.state.mode();
    const isDigital = mode.is === TablesAction.emit_table_consult && Boolean(mode.digital);
    return isDigital
      ? ARMED['digital-consult']!.label
      : Object.values(ARMED).find((armed) => armed.mode.is === mode.is)?.label;
  });

  protected async openMenu(): Promise<void> {
    const choice = await this.selectors.openSelectOptionModal(MENU, null, { title: 'Mesas' });
    const armed = ARMED[choice];
    if (!armed) return this.actions.run(choice as TablesAction);
    const isSure = await this.loaders.confirmActionAlert(armed.title, armed.text, {
      confirmText: 'Indicar Mesa',
    });
    // Without the confirmation the mode stays as it was, even if another one was armed before.
    if (isSure) await this.arm(armed.mode);
  }

  protected disarm(): Promise<void> {
    return this.arm(REGISTER);
  }

  /**
   * The mode is set first, so the tables already show what can be touched while the load is still
   * running.
   */
  private arm(mode: TableMode): Promise<void> {
    this.state.mode.set(mode);
    return this.loader.load();
  }
}
