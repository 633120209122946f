/*
 * Lets an operator choose what to take back of an invoiced sale and emits a credit note for it. A
 * loaded state starts with all lines chosen; touches clear lines or choose them again through a
 * numpad, and the view is worked out from state and choice together. Emitting asks for a reason, a
 * payment method if the state wants one, and a confirmation, in that order, before anything is
 * sent. The frame draws the view and hands the clicks back.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import type { ListItemId } from '../../components/lists/rows/list-item';
import { SaleDocumentKind } from '../../core/enums';
import type { CreditNoteEmission } from '../../core/records/emission.model';
import { EmissionFrameComponent } from './emission-frame.component';
import { EmissionScreen } from './emission-screen';
import {
  allLines,
  type ChosenLines,
  creditNoteDetails,
  creditNoteView,
  type EmissionTab,
  TOGGLE_ALL,
} from './emission.rules';

/** Takes goods of an invoiced sale back. */
@Component({
  selector: 'component-emit-credit-notes',
  imports: [EmissionFrameComponent],
  template: `
    <component-emission-frame
      title="Emitir Devolução/Troca"
      emitText="Emitir Devolução"
      [view]="view()"
      [(tab)]="tab"
      (refresh)="load()"
      (rowClick)="touch($event)"
      (pendingDelete)="cancelPending($event)"
      (emitClick)="emitCreditNote()"
      (dismiss)="dismiss.emit()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmitCreditNotesComponent extends EmissionScreen<CreditNoteEmission> {
  protected readonly subject = 'Notas de Crédito';
  /**
   * Quantity and price by line id. Each change sets a new Map, because a signal does not notice
   * one that is altered in place.
   */
  private readonly chosen = signal<ChosenLines>(new Map());
  /**
   * Suggested again at the next try if an emission is given up after the reason was typed; begin
   * replaces it.
   */
  private reason = '';

  protected ask = () => this.apiRoutes.getEmitCreditNotes(this.pk());
  protected viewOf = (state: CreditNoteEmission) => creditNoteView(state, this.chosen(), this.formats);

  /**
   * Starts over: earlier choices are dropped, and the tab depends on whether lines are left to
   * take back.
   */
  protected begin(state: CreditNoteEmission): EmissionTab {
    this.chosen.set(allLines(state));
    this.reason = state.emission_reason ?? '';
    return state.available_dt_details?.length ? 'emit' : 'related';
  }

  protected touch(id: ListItemId): void {
    // A copy, so the Map in the signal stays untouched. With two of five lines chosen, TOGGLE_ALL
    // clears them; with none, it chooses all five. delete returns true only for a line that was
    // chosen, so one call both tests and clears it; another line goes to the numpad.
    const chosen = new Map(this.chosen());
    if (id === TOGGLE_ALL) this.chosen.set(chosen.size ? new Map() : allLines(this.state()!));
    else if (chosen.delete(Number(id))) this.chosen.set(chosen);
    else void this.run(this.subject, () => this.choose(Number(id)));
  }

  private async choose(id: number): Promise<void> {
    const line = this.state()?.available_dt_details?.find((one) => one.id === id);
    if (!line) return;
    const typed = await this.numpad.open({
      options: [
        { field: 'base_qty', type: 'quantity', text: 'Quantidade a Devolver' },
        { field: 'unit_price', type: 'currency', text: 'Preço Unitário' },
      ],
      data: { base_qty: line.base_qty, unit_price: line.unit_price },
      formButtonText: 'Confirmar',
    });
    // What cannot be read as a number counts as 0, which is refused as a quantity but accepted as
    // a price. Rounding comes first, so a quantity that rounds to 0 is refused as well.
    const quantity = this.renders.round2Quantity(this.renders.getFloat(typed['base_qty']) || 0);
    const price = this.renders.getFloat(typed['unit_price']) || 0;
    if (quantity <= 0) this.warn('Quantidade deve ser maior que 0');
    else if (price < 0) this.warn('Preço Unitário deve ser maior ou igual a 0');
    else this.chosen.update((chosen) => new Map(chosen).set(id, { quantity, price }));
  }

  protected emitCreditNote(): Promise<void> {
    return this.run('Emitir Nota de Crédito', async () => {
      const state = this.state()!;
      this.reason = await this.prompts.askEmissionReason(this.reason);
      const values = {
        details: creditNoteDetails(state, this.chosen()),
        finalize: true,
        emission_reason: this.reason,
        ...(state.ask_payment_onclose && { payment_method: await this.prompts.selectPaymentMethod() }),
      };
      // The result is not looked at, so only an exception from here keeps the emission below from
      // running. The details were gathered before, so what is sent is what was chosen when
      // emitting began.
      await this.confirm(
        'Confirma Emissão da Nota de Crédito?',
        'Ao confirmar, será emitida e impressa uma nota de crédito com os items indicados e com o respectivo método de pagamento.',
      );
      await this.emit(
        { text: 'A Emitir Devolução', page: 'pos/sale/emit-credit-note', kind: SaleDocumentKind.sale },
        () => this.apiRoutes.emitCreditNote(this.pk(), values),
      );
    });
  }

  protected async cancel(state: CreditNoteEmission, pending: ListItemId): Promise<void> {
    // An id that is not among the notes in preparation does nothing.
    const note = state.credit_notes_in_preparation?.find(({ id }) => id === pending);
    if (note) await this.actions.confirmCancelSaleInPreparation(note);
  }
}
