import { inject, Injectable } from '@angular/core';
import type { SelectOption, SelectOptionDialog } from '../../components/pickers/select-option';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { ConsultDocsType, TpaAction } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import type { AlertColor } from '../../core/overlays/alert-queue';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Rights } from '../../core/rights/rights';
import { AuthService } from '../../core/session/auth.service';
import type { StartUpAlert } from '../../core/records/start-up-alert.model';
import { DevicesService } from '../../devices/devices.service';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { ConsultDocsService, DocumentPick } from '../../documents/consult-docs.service';
import { SaftsPosService } from '../../documents/safts-pos.service';
import { SaleStorageService } from '../../sale/sale-storage.service';
import { LeavingService } from '../leaving/leaving.service';
import { cardTerminalMenu } from './card-terminal-menu.rules';
import { ManagerAppComponent } from './manager-app.component';
import {
  entriesFor,
  MenuEntry,
  OTHER_ACTIONS_MENU,
  OTHER_TABLES_MENU,
  OtherAction,
  REPORTS_MENU,
  SAFTS_MENU,
  SaftsEntry,
} from './menus.rules';
import { mayCloseWithOpenSales } from './till-closing.rules';

/** The menus that several screens share, and every right that a screen asks for. */
@Injectable({ providedIn: 'root' })
export class MenuPosService extends Rights {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly authService = inject(AuthService);
  private readonly consultDocsService = inject(ConsultDocsService);
  private readonly devicesService = inject(DevicesService);
  private readonly dialogs = inject(Dialogs);
  private readonly ingenicoService = inject(IngenicoService);
  private readonly leaving = inject(LeavingService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);
  private readonly platformService = inject(PlatformService);
  private readonly saftsPosService = inject(SaftsPosService);
  private readonly saleStorage = inject(SaleStorageService);
  private readonly selectors = inject(SelectorsService);

  /** Shows what the cloud service has to say, once in each session. */
  async showAlerts(): Promise<void> {
    if (this.authService.shownAlerts) return;
    this.authService.shownAlerts = true;
    if (!this.authService.hasAlerts) return;
    for (const alert of this.authService.alerts) {
      const isConfirmed = await this.loaders.confirmActionAlert(
        alert.title || 'Aviso!',
        alert.description || '',
        {
          color: alertColor(alert),
          confirmText: alert.confirm || 'Ok, Compreendi',
        },
      );
      if (isConfirmed && (await this.follow(alert))) await this.authService.loadUser(true);
    }
  }

  /** Closed without a pick, it rejects with `Cancelled`. */
  async gotoConsultDocs(type: ConsultDocsType): Promise<DocumentPick> {
    return this.consultDocsService.openConsultDocsModal(type);
  }

  /** An entry that is given skips the menu. What goes wrong behind it has been shown there. */
  async gotoSafts(entry?: SaftsEntry): Promise<SaftsEntry> {
    await this.loaders.closeAllOverlays();
    const choice = entry ?? (await this.choose(SAFTS_MENU));
    const open = {
      'add-saft': () => this.saftsPosService.openEmitSaftModal(),
      'view-safts': () => this.saftsPosService.openSaftsModal(),
      'info-saft': () => this.saftsPosService.openSaftInfo(),
    };
    await open[choice]().catch(() => undefined);
    return choice;
  }

  async gotoMapsAndReports(): Promise<'dashboard' | 'reports'> {
    await this.loaders.closeAllOverlays();
    const choice = await this.choose(REPORTS_MENU);
    await this.navService.gotoPosTab(null, choice);
    return choice;
  }

  openOtherActions(): Promise<OtherAction> {
    return this.choose(OTHER_ACTIONS_MENU, { title: 'Outras Funções', cssClass: 'large-wide' });
  }

  openOtherTables(): Promise<'consult-customers' | 'consult-products' | 'consult-families'> {
    return this.choose(OTHER_TABLES_MENU, { title: 'Outras Tabelas' });
  }

  async gotoTpaActions(): Promise<TpaAction> {
    await this.loaders.closeAllOverlays();
    const isMaster = await this.devicesService.isPosMaster();
    const { isStaff } = this.authService;
    const menu = cardTerminalMenu(this.ingenicoService.apiIngenico, { isMaster, isStaff });
    const action = await this.selectors.openSelectOptionModal(menu);
    if (action === TpaAction.TICKETS) {
      void this.gotoConsultDocs(ConsultDocsType.tpa_tickets);
      return action;
    }
    const refund = action === TpaAction.REFUND ? await this.ingenicoService.askIngenicoRefundData() : {};
    await this.ingenicoService.ingenicoAction(action, { ...refund });
    return action;
  }

  async gotoLogout(): Promise<void> {
    await this.loaders.closeAllOverlays();
    this.navService.navigateTo('pos/logout');
  }

  async gotoChangeCompany(): Promise<void> {
    await this.loaders.closeAllOverlays();
    this.navService.gotoSelectCompany();
  }

  async leaveApp(toBackoffice = false): Promise<void> {
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma Sair do POS?',
      'Ao sair da aplicação sem fechar caixa / dia, todas as sessões e vendas serão mantidas e poderá voltar a usá-las até à hora de fecho da empresa.',
    );
    if (!isConfirmed) return;
    if (toBackoffice) this.leaving.backToBackoffice();
    else await this.leaving.leaveApp();
  }

  /**
   * Whether no open sale keeps a till from being closed. When nobody can tell, the operator reads why and
   * the closing ends as cancelled.
   */
  async canCloseTills(): Promise<boolean> {
    if (mayCloseWithOpenSales(this.authService)) return true;
    try {
      const count = await this.loaders.showWhile(
        `A Verificar ${this.salesWord} em Aberto...<br>Por Favor Aguarde.`,
        () => this.saleStorage.countActivePosSales(),
      );
      return count === 0;
    } catch {
      this.loaders.handleLoadingMessageError(
        `Verificar ${this.salesWord} em Aberto`,
        'Não foi possível ler as vendas em curso. Verifique a ligação ao posto principal e tente novamente.',
      );
      throw new Cancelled();
    }
  }

  async alertCanCloseTills(): Promise<void> {
    const word = this.salesWord;
    await this.loaders.confirmActionAlert(
      `Existem ${word} Abertas!`,
      `Não tem permissões para fechar caixas com ${word} em curso.<br><br>Antes de sair da aplicação, deve garantir que não deixa nenhuma em aberto.`,
      { color: 'danger', hideCancel: true, confirmText: 'Ok, Compreendi' },
    );
    this.authService.gotoPosSale();
  }

  /** Has the documents communicated that still wait for the tax authority. */
  async bulkCommunicatePosDocs(): Promise<true> {
    try {
      const { total_selected, total_communicated } = await this.loaders.showWhile(
        'A Comunicar os Documentos Pendentes...<br>Por Favor Aguarde.',
        () => this.apiRoutes.bulkCommunicatePosDocs(),
      );
      await this.loaders.closeAllOverlays();
      if (total_selected > total_communicated) {
        this.loaders.showErrorMessage('Comunicação não Concluiu com Sucesso!');
      } else {
        this.loaders.showSuccessMessage('Comunicação Concluída com Sucesso!');
      }
      return true;
    } catch (error) {
      await this.loaders.closeAllOverlays();
      this.loaders.handleLoadingMessageError('Comunicar Documentos Pendentes', error);
      throw error;
    }
  }

  /** Invites to the company's app for phones; resolves when the invitation is closed. */
  async downloadApp(): Promise<void> {
    const dialog = this.dialogs.open(ManagerAppComponent, {
      label: 'Tessaro Manager',
      on: { dismiss: () => void dialog.close() },
      cssClass: 'modal-extra-small',
      backdropDismiss: false,
    });
    await dialog.closed;
  }

  private get salesWord(): 'Mesas' | 'Vendas' {
    return this.authService.isPosBillingSystemTables ? 'Mesas' : 'Vendas';
  }

  private choose<Id extends string>(
    menu: readonly MenuEntry<Id>[],
    dialog?: SelectOptionDialog,
  ): Promise<Id> {
    const facts = { rights: this, settings: this.authService, isWeb: this.platformService.isWeb };
    const entries: SelectOption<Id>[] = entriesFor(menu, facts);
    return this.selectors.openSelectOptionModal(entries, null, dialog);
  }

  /** Does what an alert asks for; false when the user record stays as it is. */
  private async follow(alert: StartUpAlert): Promise<boolean> {
    switch (alert.id) {
      case 'emit-saft':
        if (!this.hasAddPermissionSafts()) {
          this.loaders.handleLoadingMessageError(
            'Sem Permissão para Emitir!',
            'Não tem Permissões para Emitir SAF-T(PT)',
            { rawTitle: true },
          );
          return false;
        }
        await this.gotoSafts('add-saft');
        return true;
      case 'communicate-pending-invoices':
        return this.bulkCommunicatePosDocs().catch(() => false);
      default:
        return false;
    }
  }
}

function alertColor({ color }: StartUpAlert): AlertColor {
  if (!color) return 'danger';
  return (['danger', 'success', 'warning'] as const).find((known) => known === color) ?? 'primary';
}
