/*
 * Opens the screens that cover the whole till: network errors, synchronisation, a report, the
 * screensaver, the lock and the choice of a salesman. The last three depend on who works at the
 * till, so they go through fill(), which rewrites the salesmen in the user's store before the
 * service is called. The synchronisation is played by timers, with no server behind it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { OpenReportComponent } from '../../components/screens/open-report.component';
import { SyncLoaderModalPage, SyncProgress } from '../../components/screens/sync-loader-modal.page';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';

const names = ['Ana Martins', 'Rui Silva <Lda>', 'Maria da Conceição Vasconcelos', 'João', 'Inês Sá'];

@Component({
  selector: 'app-section-screens',
  template: `
    <div class="row">
      @for (error of errors; track error) {
        <button type="button" class="tk-key" (click)="showError(error)">
          Error: {{ error || 'offline' }}
        </button>
      }
      <button type="button" class="tk-key" (click)="showSync()">Synchronisation</button>
      <button type="button" class="tk-key" (click)="showReport()">Report</button>
      <button type="button" class="tk-key" (click)="showLock(0, false)">Screensaver</button>
      @for (count of [0, 2, 3, 5]; track count) {
        <button type="button" class="tk-key" (click)="showLock(count, true)">
          Lock: {{ count }} salesmen
        </button>
      }
      <button type="button" class="tk-key" (click)="choose()">Choose salesman</button>
    </div>
  `,
  styles: `
    .row {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScreensSection {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly store = inject(UserRecordStore);
  private readonly salesmen = inject(ActiveSalesmanService);
  /**
   * The empty text is a case of its own, labelled 'offline' on its key but passed on as ''. The
   * last one carries markup, to show how a message with tags comes out.
   */
  protected readonly errors = ['', 'server', 'denied', 'Registo <b>7</b> não encontrado!'];

  protected showError(error: string): void {
    void this.loaders.showErrorNetworkModal(error);
  }

  protected showSync(): void {
    // A Subject keeps nothing for late subscribers, so the first step is given inside the inputs
    // and the later ones wait until the dialog has had time to listen.
    const onReset = new Subject<SyncProgress>();
    const dialog = this.dialogs.open(SyncLoaderModalPage, {
      label: 'Sincronização',
      cssClass: 'sync-loader modal-status-wide',
      backdropDismiss: false,
      inputs: { progress: 0.2, message: 'A Sincronizar Vendas...<br><b>2</b> de 10', onReset },
    });
    // Progress goes in as a text here and as a number in the other steps, so both forms are tried.
    setTimeout(
      () => onReset.next({ progress: '0.6', message: 'A Sincronizar Vendas...<br><b>6</b> de 10' }),
      1500,
    );
    setTimeout(() => onReset.next({ progress: 1, message: 'Sincronização Concluída!' }), 3000);
    // The backdrop does not close this dialog, so the timer does, 1.5 seconds after the last step.
    setTimeout(() => void dialog.close(), 4500);
  }

  protected showReport(): void {
    // The dismiss handler may refer to `dialog` because it runs later, when the constant has its
    // value.
    const dialog = this.dialogs.open(OpenReportComponent, {
      label: 'Relatório',
      cssClass: 'modal-document',
      inputs: { title: 'Vendas por Família', url: '/settings.js' },
      on: { dismiss: () => void dialog.close() },
    });
  }

  protected showLock(count: number, askSalesman: boolean): void {
    this.fill(count, askSalesman);
    void this.salesmen.openScreenSaverPos(askSalesman);
  }

  protected choose(): void {
    this.fill(3, true);
    void this.salesmen.selectActiveSalesmanModal();
  }

  /**
   * Forgets the active salesman first, so that nobody chosen in an earlier try is still signed in.
   * A count of 3 gives Ana without a PIN, Rui with PIN 1234 and as staff, and Maria with PIN 1234
   * and not staff; a count of 0 gives an empty list.
   */
  private fill(count: number, useAuthentication: boolean): void {
    this.salesmen.setActiveSalesman(null);
    this.store.merge({
      company_name: 'Padaria e Pastelaria Central de Aveiro e Filhos, Lda.',
      config_system__pos_use_salesman_authentication: useAuthentication,
      salesmen: names.slice(0, count).map((text, index) => ({
        value: index + 1,
        code: String(index + 1),
        text,
        pin: index === 0 ? '' : '1234',
        is_staff: index === 1,
      })),
    });
  }
}
