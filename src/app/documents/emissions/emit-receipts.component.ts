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
import type { ReceiptEmission } from '../../core/records/emission.model';
import { Settings } from '../../core/session/settings';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { EmissionDesk } from './emission-desk';
import { EmissionFrameComponent } from './emission-frame.component';
import { receiptView } from './emission.rules';

/** Takes money for an invoice that was not paid when it was made. */
@Component({
  selector: 'component-emit-receipts',
  imports: [EmissionFrameComponent],
  template: `
    <component-emission-frame
      title="Emitir Recibo"
      emitText="Emitir Recibo"
      [view]="view()"
      [(tab)]="desk.tab"
      (refresh)="load()"
      (rowClick)="touch()"
      (pendingDelete)="cancelPending($event)"
      (emitClick)="emitReceipt()"
      (dismiss)="dismiss.emit()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmitReceiptsComponent implements OnInit {
  private readonly actions = inject(SaleActionsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly prompts = inject(SalePromptsService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  /** The invoice. */
  readonly pk = input.required<number>();
  readonly dismiss = output();

  protected readonly desk = new EmissionDesk<ReceiptEmission>();
  private readonly amount = signal(0);
  protected readonly view = computed(() => {
    const state = this.desk.state();
    return state && receiptView(state, this.amount(), this.desk.formats);
  });

  ngOnInit(): void {
    void this.load();
  }

  protected load(): Promise<void> {
    return this.desk.run('Recibos', () => this.read());
  }

  private async read(): Promise<void> {
    const state = await this.desk.load('Recibos', () => this.apiRoutes.getEmitReceipts(this.pk()));
    this.amount.set(0);
    this.desk.tab.set(state.is_paid ? 'related' : 'emit');
    this.desk.state.set(state);
  }

  protected async touch(): Promise<void> {
    if (this.amount()) this.amount.set(0);
    else {
      await this.desk.run('Recibos', () => this.askAmount());
      if (this.amount()) await this.emitReceipt();
    }
  }

  private async askAmount(): Promise<void> {
    const { total_due_amount: due } = this.desk.state()!;
    const read = (typed: unknown) => this.renders.round2Currency(this.renders.getFloat(typed) || 0);
    const { total_received_amount: typed } = await this.numpad.open({
      options: [
        {
          field: 'total_received_amount',
          type: 'currency',
          text: 'Valor a Liquidar',
          decimals: this.settings.currencyNumDecimals,
        },
      ],
      data: { total_received_amount: due },
      formButtonText: 'Confirmar',
      confirm: (values) => {
        const amount = read(values['total_received_amount']);
        if (amount > 0 && amount <= due) return true;
        this.desk.warn(
          amount > 0
            ? `Valor Recebido deve ser no máximo ${this.desk.formats.money(due)}`
            : 'Valor Recebido deve ser maior que 0',
        );
        return false;
      },
    });
    this.amount.set(read(typed));
  }

  protected emitReceipt(): Promise<void> {
    return this.desk.run('Emitir Recibo', async () => {
      const payment_method = await this.prompts.selectPaymentMethod();
      const isSure = await this.loaders.confirmActionAlert(
        'Confirma Dados para Emissão de Recibo?',
        'Ao confirmar, será emitido e impresso um recibo com o valor a liquidar na factura com o método de pagamento indicado.',
      );
      if (!isSure) throw new Cancelled();
      const values = { total_received_amount: this.amount(), payment_method, finalize: true };
      const receipt = await this.desk.emit('A Emitir Recibo', () =>
        this.apiRoutes.emitReceipt(this.pk(), values),
      );
      const prints = await this.loaders.confirmActionAlert(
        'Imprimir Recibo?',
        'Ao confirmar, o recibo será impresso em talão.',
        { confirmText: 'Imprimir' },
      );
      if (prints) await this.desk.print(SaleDocumentKind.receipt, receipt);
      this.desk.count('pos/sale/emit-receipt');
      await this.read();
    });
  }

  protected cancelPending(id: ListItemId): Promise<void> {
    return this.desk.run('Recibos', async () => {
      const receipt = this.desk.state()?.receipt_details_in_preparation?.find((one) => one.id === id);
      if (receipt) await this.actions.confirmCancelReceiptInPreparation(receipt);
      await this.read();
    });
  }
}
