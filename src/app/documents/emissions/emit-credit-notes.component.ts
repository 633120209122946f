import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import type { ListItemId } from '../../components/lists/list-item';
import { NumpadService } from '../../components/numpad/numpad.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { SaleDocumentKind } from '../../core/enums';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { CreditNoteEmission, CreditNoteValues } from '../../core/records/emission.model';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { EmissionDesk } from './emission-desk';
import { EmissionFrameComponent } from './emission-frame.component';
import { allLines, type ChosenLines, creditNoteDetails, creditNoteView, TOGGLE_ALL } from './emission.rules';

/** Takes goods of an invoiced sale back. */
@Component({
  selector: 'component-emit-credit-notes',
  imports: [EmissionFrameComponent],
  template: `
    <component-emission-frame
      title="Emitir Devolução/Troca"
      emitText="Emitir Devolução"
      [view]="view()"
      [(tab)]="desk.tab"
      (refresh)="load()"
      (rowClick)="touch($event)"
      (pendingDelete)="cancelPending($event)"
      (emitClick)="emitCreditNote()"
      (dismiss)="dismiss.emit()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmitCreditNotesComponent implements OnInit {
  private readonly actions = inject(SaleActionsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly prompts = inject(SalePromptsService);
  private readonly renders = inject(RendersService);

  /** The invoice. */
  readonly pk = input.required<number>();
  readonly dismiss = output();

  protected readonly desk = new EmissionDesk<CreditNoteEmission>();
  private readonly chosen = signal<ChosenLines>(new Map());
  private reason = '';
  protected readonly view = computed(() => {
    const state = this.desk.state();
    return state && creditNoteView(state, this.chosen(), this.desk.formats);
  });

  ngOnInit(): void {
    void this.load();
  }

  protected load(): Promise<void> {
    return this.desk.run('Notas de Crédito', () => this.read());
  }

  private async read(): Promise<void> {
    const state = await this.desk.load('Notas de Crédito', () =>
      this.apiRoutes.getEmitCreditNotes(this.pk()),
    );
    this.chosen.set(allLines(state));
    this.reason = state.emission_reason ?? '';
    this.desk.tab.set(state.available_dt_details?.length ? 'emit' : 'related');
    this.desk.state.set(state);
  }

  protected touch(id: ListItemId): void {
    const state = this.desk.state()!;
    const chosen = new Map(this.chosen());
    if (id === TOGGLE_ALL) this.chosen.set(chosen.size ? new Map() : allLines(state));
    else if (chosen.delete(Number(id))) this.chosen.set(chosen);
    else void this.desk.run('Notas de Crédito', () => this.choose(Number(id)));
  }

  private async choose(id: number): Promise<void> {
    const line = this.desk.state()?.available_dt_details?.find((one) => one.id === id);
    if (!line) return;
    const typed = await this.numpad.open({
      options: [
        { field: 'base_qty', type: 'quantity', text: 'Quantidade a Devolver' },
        { field: 'unit_price', type: 'currency', text: 'Preço Unitário' },
      ],
      data: { base_qty: line.base_qty, unit_price: line.unit_price },
      formButtonText: 'Confirmar',
    });
    const quantity = this.renders.round2Quantity(this.renders.getFloat(typed['base_qty']) || 0);
    const price = this.renders.getFloat(typed['unit_price']) || 0;
    if (quantity <= 0) this.desk.warn('Quantidade deve ser maior que 0');
    else if (price < 0) this.desk.warn('Preço Unitário deve ser maior ou igual a 0');
    else this.chosen.update((chosen) => new Map(chosen).set(id, { quantity, price }));
  }

  protected emitCreditNote(): Promise<void> {
    return this.desk.run('Emitir Nota de Crédito', async () => {
      const state = this.desk.state()!;
      this.reason = await this.prompts.askEmissionReason(this.reason);
      const values: CreditNoteValues = {
        details: creditNoteDetails(state, this.chosen()),
        finalize: true,
        emission_reason: this.reason,
        ...(state.ask_payment_onclose && { payment_method: await this.prompts.selectPaymentMethod() }),
      };
      const isSure = await this.loaders.confirmActionAlert(
        'Confirma Emissão da Nota de Crédito?',
        'Ao confirmar, será emitida e impressa uma nota de crédito com os items indicados e com o respectivo método de pagamento.',
      );
      if (!isSure) throw new Cancelled();
      const note = await this.desk.emit('A Emitir Devolução', () =>
        this.apiRoutes.emitCreditNote(this.pk(), values),
      );
      await this.desk.print(SaleDocumentKind.sale, note);
      this.desk.count('pos/sale/emit-credit-note');
      await this.read();
    });
  }

  protected cancelPending(id: ListItemId): Promise<void> {
    return this.desk.run('Notas de Crédito', async () => {
      const note = this.desk.state()?.credit_notes_in_preparation?.find((one) => one.id === id);
      if (note) await this.actions.confirmCancelSaleInPreparation(note);
      await this.read();
    });
  }
}
