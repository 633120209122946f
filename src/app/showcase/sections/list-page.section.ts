/*
 * Feeds one fixed options object to the list component and writes what comes back into an output
 * line. The four handled events, a row click, an action, the extra button and the main button,
 * each replace that line, so it shows the latest one alone. Nothing is saved or fetched.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { ListItemsModalComponent } from '../../components/lists/list-items-modal.component';
import type { ListOptions } from '../../components/lists/list-options';

/** The list dialog as the body of a page, with everything that can stand around its rows. */
@Component({
  selector: 'app-section-list-page',
  imports: [ListItemsModalComponent],
  template: `
    <component-list-items-modal
      [options]="terminal"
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
  /**
   * Starts empty. A row click also prints toggleOn from its event, so the state of the toggle can
   * be read together with the row.
   */
  protected readonly said = signal('');
  /**
   * A plain constant rather than a signal: the section never changes it, and the component
   * receives the same object for its whole life. The header row has no id, while the two printers
   * carry 1 and 2 to tell them apart. Some help texts contain markup, such as the bold word in the
   * secondary button's text.
   */
  protected readonly terminal: ListOptions = {
    title: 'Terminal',
    isRoute: true,
    home: true,
    hideSearch: true,
    card: {
      title: 'Balcão',
      subTitle: 'Café Central, Baixa',
      badgeTitle: 'Activo',
      badgeColor: 'success',
    },
    actions: [
      { id: 'edit', title: 'Editar', icon: 'create-outline', color: 'primary', size: 5 },
      { type: 'divider', name: 'arrow-forward-outline', size: 2 },
      { id: 'delete', title: 'Apagar', icon: 'trash-outline', color: 'danger', size: 5 },
    ],
    items: [
      { type: 'header', title: 'Impressoras' },
      { id: 1, title: 'Talões', value: 'Ligada', valueColor: 'success' },
      { id: 2, title: 'Cozinha', value: 'Desligada', valueColor: 'danger' },
    ],
    toggleButton: {
      onText: 'Terminal Activo',
      offText: 'Terminal Inactivo',
      helpText: 'Só os terminais activos podem vender.',
    },
    extraButton: {
      text: 'Tentar Novamente',
      icon: 'refresh-outline',
      helpTexts: ['Verifique se a impressora está ligada.', 'O papel tem de estar colocado.'],
    },
    extraSecondaryButton: {
      text: 'Ajuda',
      helpTexts: ['Prima <b>Ajuda</b> para falar connosco.'],
    },
    mainButton: { title: 'Novo Terminal' },
  };
}
