/*
 * Shows page headers, footers, the logo and the sidebar, and opens one example dialog in nine
 * sizes. The section's own state is a form control, shared between a text field and the button in
 * one of the headers. For the dialogs, `open` passes a size on as a CSS class and closes the
 * dialog when its content emits `dismiss`. The example content never closes itself; it depends on
 * whoever opened it.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { FooterInfoComponent } from '../../components/chrome/footer-info.component';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { LogoComponent } from '../../components/chrome/logo.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { PosSidebarComponent } from '../../salesman/pos-sidebar.component';
import { Dialogs } from '../../core/overlays/dialogs.service';

/**
 * A header and a footer around a scrolling list. The footer receives the list element through the
 * `#body` reference, so that reference must stay on the element that scrolls. Header and footer
 * both forward their dismissal to the same output.
 */
@Component({
  selector: 'app-section-dialog',
  imports: [FooterScrollerPosComponent, PageHeaderComponent],
  template: `
    <component-page-header
      [options]="{
        title: 'Consulta de Vendas',
        button: { icon: 'refresh-outline' },
        useDismiss: true,
      }"
      (dismiss)="dismiss.emit()"
    />
    <div #body class="tk-rows tk-scroll tk-body has-headers">
      <div class="tk-group"><span>Hoje</span><span>24 de Julho de 2026</span></div>
      @for (row of rows; track row) {
        <button type="button" class="tk-row">
          <span class="tk-main">
            <span class="tk-name">Linha {{ row }}</span
            ><span class="tk-second">Cons. Final às 12:41</span>
          </span>
          <span class="tk-amount">7,35&nbsp;€</span>
        </button>
      }
    </div>
    <component-footer-scroller-pos
      [content]="body"
      [cancel]="true"
      [submit]="true"
      (dismiss)="dismiss.emit()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ExampleDialog {
  /**
   * Must keep this name, because `open` listens for it under the key `dismiss`.
   */
  readonly dismiss = output();
  /**
   * The numbers 1 to 40, enough rows to give the body something to scroll. They are unique, which
   * the template's `track row` needs.
   */
  protected readonly rows = Array.from({ length: 40 }, (_, index) => index + 1);
}

/**
 * The headers differ by their options: a menu, a very long title with a subtitle, and a centred
 * title with a form button. The texts hold HTML such as `&amp;` and `<b>`. The last footer is
 * given no `content`, unlike the one in the dialog.
 */
@Component({
  selector: 'app-section-chrome',
  imports: [
    FooterInfoComponent,
    FooterScrollerPosComponent,
    LogoComponent,
    PageHeaderComponent,
    PosSidebarComponent,
  ],
  template: `
    <component-pos-sidebar />
    <p class="t-title"><component-logo [useName]="true" /></p>
    <component-page-header
      [options]="{ title: 'Resumos &amp; Relatórios', useMenu: true, home: true, button: {} }"
    />
    <component-page-header
      [options]="{
        title:
          'Cancelar Ficheiro SAF-T(PT) da Padaria e Pastelaria Central de Aveiro e Filhos, Sociedade Unipessoal, Limitada',
        subTitle: 'Mês: <b>Julho de 2026</b>',
        back: { text: 'Início' },
        button: { icon: 'print-outline' },
        useDismiss: true,
      }"
    />
    <component-page-header
      [options]="{ title: 'Novo Cliente', titleAlign: 'center', formButton: { form }, useBorder: true }"
    />
    <input
      #name
      class="tk-field"
      aria-label="Nome"
      placeholder="Nome *"
      (input)="form.setValue(name.value)"
    />

    <component-footer-info
      icon="information-circle-outline"
      iconColor="primary"
      title="Indique as Quantidades"
      subTitle="Toque numa linha para a <b>alterar</b>."
    />

    <div class="sizes">
      @for (size of sizes; track size) {
        <button type="button" class="tk-key" (click)="open(size)">{{ size }}</button>
      }
    </div>
    <component-footer-scroller-pos [cancel]="true" />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: 12px;
    }
    component-pos-sidebar {
      height: 240px;
    }
    .sizes {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChromeSection {
  private readonly dialogs = inject(Dialogs);
  /**
   * Starts out invalid, as the required validator rejects an empty string. Each keystroke copies
   * the field's text in through `setValue`, so one letter makes it valid and clearing the field
   * makes it invalid again. A single space passes too.
   */
  protected readonly form = new FormControl('', Validators.required);
  /**
   * Each name is a button's label, the dialog's label and the end of its class name: 'wide'
   * becomes 'modal-wide'. A new name therefore needs a style for its class to look any different.
   */
  protected readonly sizes = [
    'extra-small',
    'small',
    'numpad',
    'wide',
    'medium-wide',
    'medium',
    'large',
    'large-wide',
    'fullscreen',
  ];

  /**
   * Each call opens a new dialog with its own handler, so closing one leaves the others alone.
   */
  protected open(size: string): void {
    // The handler refers to `dialog` before the assignment is complete. That works because it runs
    // later, on a dismissal; if it ran during `open` itself, reading the constant would throw.
    const dialog = this.dialogs.open(ExampleDialog, {
      label: size,
      cssClass: `modal-${size}`,
      on: { dismiss: () => void dialog.close() },
    });
  }
}
