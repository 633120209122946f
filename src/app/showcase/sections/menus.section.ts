/*
 * Puts a button on the page for each of a set of menus and document tasks that normally live
 * elsewhere in the app. A click calls the matching service method and ignores its result. The
 * first button stands apart: it loads the user record through AuthService, which the other entries
 * expect to have happened.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ConsultDocsType } from '../../core/enums';
import { AuthService } from '../../core/session/auth.service';
import { AgentLogsService } from '../../devices/logs/agent-logs.service';
import { CommunicationService } from '../../documents/communication.service';
import { ConsultDocsService } from '../../documents/consult-docs.service';
import { DOCUMENT_LISTS } from '../../documents/lists/document-lists';
import { CardTerminalMenuService } from '../../shell/menus/card-terminal-menu.service';
import { MenuPosService } from '../../shell/menus/menu-pos.service';
import { TillClosingService } from '../../till/till-closing.service';

/** The menus show what the signed-in user may do: sign in first, then load the record. */
@Component({
  selector: 'app-section-menus',
  template: `
    <button type="button" class="tk-key" (click)="auth.loadUser(true)">Load the record</button>
    @for (menu of menus; track menu.name) {
      <button type="button" class="tk-key" (click)="menu.open()">{{ menu.name }}</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenusSection {
  /**
   * Protected because the template calls it directly; the services below are reached through the
   * closures in menus and can stay private.
   */
  protected readonly auth = inject(AuthService);
  private readonly logs = inject(AgentLogsService);
  private readonly menuPos = inject(MenuPosService);
  private readonly cardTerminal = inject(CardTerminalMenuService);
  private readonly closing = inject(TillClosingService);
  private readonly communication = inject(CommunicationService);
  private readonly consultDocs = inject(ConsultDocsService);

  /**
   * The name is the button's text and also the track key of the loop, so the names must differ,
   * including the titles taken from DOCUMENT_LISTS. Those titles are read while the component is
   * being created, so a ConsultDocsType value without an entry there would throw before anything
   * is drawn. The open functions are arrows, which keeps this bound when the template calls them
   * through the entry.
   */
  protected readonly menus: { name: string; open: () => Promise<unknown> }[] = [
    { name: 'Outras Funções', open: () => this.menuPos.openOtherActions() },
    { name: 'Outras Tabelas', open: () => this.menuPos.openOtherTables() },
    { name: 'Mapas e Relatórios', open: () => this.menuPos.gotoMapsAndReports() },
    { name: 'TPA', open: () => this.cardTerminal.gotoTpaActions() },
    ...Object.values(ConsultDocsType).map((type) => ({
      name: DOCUMENT_LISTS[type].title,
      // Each closure holds its own type, so one button is made per document list without naming
      // them here.
      open: () => this.consultDocs.consultDocs(type),
    })),
    { name: 'Comunicar Documentos', open: () => this.communication.bulkCommunicatePosDocs() },
    { name: 'Vendas em Aberto', open: () => this.closing.alertCanCloseTills() },
    { name: 'Tessaro Manager', open: () => this.menuPos.downloadApp() },
    { name: 'Ver Lista Detalhada', open: () => this.logs.openPosLogsModal() },
    { name: 'Descarregar Logs', open: () => this.logs.downloadPosLogs() },
    { name: 'Enviar Logs por E-mail', open: () => this.logs.emailPosLogs() },
    { name: 'Enviar Logs Offline', open: () => this.logs.emailPosSyncDbs() },
  ];
}
