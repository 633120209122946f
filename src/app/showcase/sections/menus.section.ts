import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ConsultDocsType } from '../../core/enums';
import { AuthService } from '../../core/session/auth.service';
import { MenuPosService } from '../../shell/menus/menu-pos.service';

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
  protected readonly auth = inject(AuthService);
  private readonly menuPos = inject(MenuPosService);

  protected readonly menus: { name: string; open: () => Promise<unknown> }[] = [
    { name: 'Outras Funções', open: () => this.menuPos.openOtherActions() },
    { name: 'Outras Tabelas', open: () => this.menuPos.openOtherTables() },
    { name: 'SAF-T(PT)', open: () => this.menuPos.gotoSafts() },
    { name: 'Mapas e Relatórios', open: () => this.menuPos.gotoMapsAndReports() },
    { name: 'TPA', open: () => this.menuPos.gotoTpaActions() },
    { name: 'Consulta de Vendas', open: () => this.menuPos.gotoConsultDocs(ConsultDocsType.sales) },
    { name: 'Comunicar Documentos', open: () => this.menuPos.bulkCommunicatePosDocs() },
    { name: 'Vendas em Aberto', open: () => this.menuPos.alertCanCloseTills() },
    { name: 'Sair do POS', open: () => this.menuPos.leaveApp() },
    { name: 'Tessaro Manager', open: () => this.menuPos.downloadApp() },
  ];
}
