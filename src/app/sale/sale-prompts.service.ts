/*
 * Asks the operator for single values of a sale through the numpad, or through a list for the
 * payment method, and turns the raw answer into a value the caller can use. The prompts differ in
 * how they treat a bad answer: seats and emission reason are turned down with a message, a
 * quantity falls back to 0, and a tip that is too high is only warned about. Nothing is stored
 * here, so applying the answer is up to the caller.
 */
import { inject, Injectable } from '@angular/core';
import { NumpadService } from '../components/numpad/numpad.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { escapeHtml } from '../core/formats/markup.rules';
import { RendersService } from '../core/formats/renders.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { Settings } from '../core/session/settings';
import { multiFieldComparator } from '../core/utils/values.rules';

/**
 * Inclusive: 9999 passes and 10000 is refused. The message for the operator quotes the same
 * constant.
 */
const MOST_SEATS = 9999;

/** Small questions about a sale that several screens ask. Each rejects with `Cancelled` when it is left. */
@Injectable({ providedIn: 'root' })
export class SalePromptsService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly renders = inject(RendersService);
  private readonly selectors = inject(SelectorsService);

  /**
   * An answer of 0 can mean a typed zero, an empty field or text that is no number; the caller
   * can't tell them apart.
   */
  async askQuantityModal(preset?: number | null): Promise<number> {
    const { base_qty } = await this.numpad.open({
      options: [{ field: 'base_qty', type: 'quantity', text: 'Quantidade' }],
      data: { base_qty: preset },
    });
    // What is no number counts as nothing.
    return this.renders.getFloat(base_qty) || 0;
  }

  async askNumberOfSeatsModal(preset?: number | null, title = 'Nº de Pessoas?'): Promise<number> {
    const { number_of_seats } = await this.numpad.open({
      options: [{ field: 'number_of_seats', type: 'number', text: title }],
      data: { number_of_seats: preset },
      formButtonText: 'Confirmar',
    });
    // An empty answer becomes 0 and so falls below the minimum of 1, while text such as "abc"
    // becomes NaN and fails the integer test.
    const seats = Number(number_of_seats || 0);
    // The range alone would let 2.5 through, hence the test for whole numbers.
    if (Number.isInteger(seats) && seats >= 1 && seats <= MOST_SEATS) return seats;
    return this.loaders.refuse(
      'Nº Inválido',
      `Por favor insira um Nº Inteiro compreendido entre 1 e ${MOST_SEATS}`,
    );
  }

  async askEmissionReason(preset = ''): Promise<string> {
    const { emission_reason } = await this.numpad.open({
      options: [
        {
          field: 'emission_reason',
          type: 'textarea',
          text: 'Indique o Motivo da Emissão:',
          label: 'Motivo de Emissão',
        },
      ],
      data: { emission_reason: preset },
      formButtonText: 'Confirmar',
    });
    // Trimming comes before the test, so a reason made of blanks alone counts as missing, and the
    // caller gets the text without outer spaces.
    const reason = String(emission_reason ?? '').trim();
    if (reason) return reason;
    return this.loaders.fail(
      'Indicar Motivo de Emissão',
      'Deve indicar um motivo de emissão para emitir o documento.',
    );
  }

  /** Gives the id of a method that an operator handles; the cash machine has a way of its own. */
  selectPaymentMethod(): Promise<number> {
    // `filter` makes a new array, so the sort that follows leaves the order of the list in the
    // settings alone.
    const methods = this.settings.posPaymentMethods
      .filter(({ fintech_code }) => fintech_code !== this.settings.alicePaymentMethodFintechCode)
      .sort(multiFieldComparator(['code']));
    // The description is escaped because the list's text can hold markup. A method without an
    // image gets the cash icon, so no entry stays bare.
    return this.selectors.openSelectOptionModal(
      methods.map(({ id, description, image }) => ({
        value: id,
        text: escapeHtml(description),
        ...(image ? { image } : { icon: 'cash-outline' }),
      })),
      null,
      { title: 'Seleccione Forma de Pagamento' },
    );
  }

  /** More than `most` is given back all the same, with a warning: the sale itself keeps the tip within the change. */
  async askAmountTipModal(start: number, most = 0): Promise<number> {
    const decimals = this.settings.currencyNumDecimals;
    const { amount_tip } = await this.numpad.open({
      options: [{ field: 'amount_tip', type: 'currency', text: 'Gorjeta', decimals }],
      data: { amount_tip: start },
    });
    // Rounding comes before the comparison, so the amount checked against `most` is the very one
    // given back. An answer that is no amount counts as a tip of 0.
    const tip = this.renders.round2Currency(this.renders.getMoney(amount_tip) || 0);
    // A `most` of 0, which is also the default, means no limit: a caller whose change is 0 gets no
    // warning for any tip.
    if (most && tip > most) {
      this.loaders.handleLoadingMessageError(
        'Valor Máximo de Gorjeta Ultrapassado!',
        `O valor da gorjeta não deve ser superior ao valor do troco.<br>Valor Máximo: ${this.renders.renderFormatCurrency(most, { decimals })}`,
        { rawTitle: true },
      );
    }
    // Reached after the warning too, so a caller must not take the result as being within `most`.
    return tip;
  }

  /** A table's number or name. */
  async askTargetNumber(title = 'Transferir para Mesa Nº?'): Promise<string> {
    // `forceEnableKeyboard` goes with the field of type number because a table may have a name,
    // which digits alone can't spell.
    const { target_number } = await this.numpad.open({
      options: [{ field: 'target_number', type: 'number', text: title }],
      formButtonText: 'Confirmar',
      forceEnableKeyboard: true,
    });
    // Stays text for the same reason. An empty answer gives an empty string and is not refused
    // here, so the caller has to deal with it.
    return String(target_number ?? '');
  }
}
