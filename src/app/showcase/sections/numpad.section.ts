/*
 * Opens the number pad with a range of sample requests, opens the on-screen keyboard in three
 * modes, and embeds a simple pad in the page. All of them report into one result signal. Finished
 * dialogs add to its text, while a cancelled dialog, the keyboard and the embedded pad replace it.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { KeyboardService } from '../../components/keyboard/keyboard.service';
import { NumpadModalComponent } from '../../components/numpad/numpad-modal.component';
import { NumpadRequest, NumpadService } from '../../components/numpad/numpad.service';
import { isCancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';

@Component({
  selector: 'app-section-numpad',
  imports: [NumpadModalComponent],
  template: `
    <div class="row">
      @for (example of examples; track example.name) {
        <button type="button" class="tk-key" (click)="open(example.request)">{{ example.name }}</button>
      }
      <button type="button" class="tk-key" (click)="type($event, false, false)">Keyboard</button>
      <button type="button" class="tk-key" (click)="type($event, true, false)">Numeric keyboard</button>
      <button type="button" class="tk-key" (click)="type($event, false, true)">Password keyboard</button>
    </div>
    <output aria-label="Resultado">{{ result() }}</output>
    <component-numpad-modal [simple]="true" (inputChange)="result.set($event)" />
  `,
  styles: `
    .row {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
    output {
      display: block;
      min-height: 24px;
      padding: 8px 0;
    }
    component-numpad-modal {
      width: 276px;
      height: 492px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumpadSection {
  private readonly numpad = inject(NumpadService);
  private readonly keyboard = inject(KeyboardService);
  private readonly loaders = inject(LoadersService);

  protected readonly result = signal('');
  /**
   * Each entry is a full request for the pad, reused on every click, so open must not let a dialog
   * write into it. Some entries have no data at all.
   */
  protected readonly examples: { name: string; request: NumpadRequest }[] = [
    {
      name: 'Sale line',
      request: {
        options: [
          { field: 'base_qty', text: 'Quantidade', label: 'Quant' },
          { field: 'line_unit_value', type: 'currency', text: 'Preço Unitário', label: 'P.Unit c/IVA' },
          { field: 'line_discount1', type: 'percentage', text: 'Desconto' },
          { field: 'long_description', type: 'textarea', text: 'Descrição' },
        ],
        data: { base_qty: 1500, line_unit_value: 1.25, line_discount1: 10, long_description: '' },
        // Answers whether the entered values may be accepted. The starting 1500 passes; 0, an
        // empty field (Number gives 0) and text that is no number (NaN) fail the comparison, show
        // the message and return false.
        confirm: async ({ base_qty }) => {
          if (Number(base_qty) > 0) return true;
          this.loaders.handleLoadingMessageError('Lançar Qtd 0', 'Quantidade deve ser maior que 0');
          return false;
        },
      },
    },
    {
      name: 'Amount',
      request: { options: [{ field: 'a', type: 'currency', text: 'Valor Recebido' }], data: { a: 12.5 } },
    },
    {
      name: 'PIN',
      request: {
        options: [{ field: 'pin', type: 'text', text: 'Insira PIN:' }],
        usePin: true,
        useDismiss: false,
        formButtonText: 'Confirmar',
      },
    },
    {
      name: 'NIF',
      request: {
        options: [{ field: 'nif', type: 'string', text: 'Contribuinte' }],
        data: { nif: '999999990' },
        useButton: true,
        buttonIcon: 'earth-outline',
        buttonText: 'PT',
        // The extra button closes the dialog from within the request; void drops the promise
        // because nothing follows it.
        buttonClick: (dialog) => void dialog.close(),
        forceEnableKeyboard: true,
      },
    },
    {
      name: 'Long text',
      request: { options: [{ field: 't', type: 'textarea', text: 'Motivo de Emissão' }] },
    },
    {
      name: 'Slow',
      request: {
        options: [{ field: 'q', text: 'Gorjeta' }],
        // Resolves to true after 1500 milliseconds, which leaves time to see the dialog while a
        // confirmation is pending.
        confirm: () => new Promise((done) => setTimeout(() => done(true), 1500)),
      },
    },
  ];

  /**
   * Copies the request and its data before handing them over, so the examples keep their starting
   * values for the next click. One level of copying is enough because the data holds plain strings
   * and numbers. Where data is missing, the spread of undefined gives an empty object.
   */
  protected async open(request: NumpadRequest): Promise<void> {
    try {
      const data = await this.numpad.open({ ...request, data: { ...request.data } });
      // Appends rather than replaces: 12.5 entered under 'Amount' adds {"a":12.5} after what is
      // already there, and trim removes the leading space when the text was empty.
      this.result.update((all) => `${all} ${JSON.stringify(data)}`.trim());
    } catch (error) {
      // Cancelling arrives as a rejection and is a normal outcome here; any other error is passed
      // on instead of being shown as a cancel.
      if (!isCancelled(error)) throw error;
      this.result.set('cancelled');
    }
  }

  /**
   * The click event goes along as at, and the three buttons differ just in the two flags. The text
   * starts as 'Olá' in every mode, and result changes when onEnter is called.
   */
  protected type(at: Event, numeric: boolean, masked: boolean): void {
    this.keyboard.open({ at, numeric, masked, input: 'Olá', onEnter: (text) => this.result.set(text) });
  }
}
