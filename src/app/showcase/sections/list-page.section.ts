import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { ListItemsModalComponent } from '../../components/lists/list-items-modal.component';

/** The list dialog as the body of a page, with everything that can stand around its rows. */
@Component({
  selector: 'app-section-list-page',
  imports: [ListItemsModalComponent],
  template: `
    <component-list-items-modal
      title="Terminal"
      cardTitle="Balcão"
      cardSubTitle="Café Central, Baixa"
      cardBadgeTitle="Activo"
      cardBadgeColor="success"
      toggleHelpText="Só os terminais activos podem vender."
      toggleOnText="Terminal Activo"
      toggleOffText="Terminal Inactivo"
      extraButtonText="Tentar Novamente"
      extraButtonIcon="refresh-outline"
      extraButtonHelpText="Verifique se a impressora está ligada."
      extraButtonHelpText2="O papel tem de estar colocado."
      extraSecondaryButtonText="Ajuda"
      extraSecondaryButtonHelpText="Prima <b>Ajuda</b> para falar connosco."
      mainButtonTitle="Novo Terminal"
      [isRoute]="true"
      [useHome]="true"
      [hideSearch]="true"
      [useCard]="true"
      [useActions]="true"
      [actions]="actions"
      [items]="items"
      [useToggleButton]="true"
      [useExtraButton]="true"
      [useExtraSecondaryButton]="true"
      [useMainButton]="true"
      (itemClick)="said.set('Linha ' + $event.item + ', activo: ' + $event.toggleOn)"
      (actionClick)="said.set('Acção ' + $event)"
      (extraButtonClick)="said.set('Extra')"
      (mainButtonClick)="said.set('Novo')"
    />
    <output>{{ said() }}</output>
  `,
  styles: `
    component-list-items-modal {
      height: 720px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListPageSection {
  protected readonly said = signal('');
  protected readonly actions = [
    { id: 'edit', title: 'Editar', icon: 'create-outline', color: 'primary', size: 5 },
    { type: 'divider', name: 'arrow-forward-outline', size: 2 },
    { id: 'delete', title: 'Apagar', icon: 'trash-outline', color: 'danger', size: 5 },
  ];
  protected readonly items = [
    { type: 'header', title: 'Impressoras' },
    { id: 1, title: 'Talões', value: 'Ligada', valueColor: 'success' },
    { id: 2, title: 'Cozinha', value: 'Desligada', valueColor: 'danger' },
  ];
}
