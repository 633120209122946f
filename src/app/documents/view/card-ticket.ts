/*
 * Reads a card terminal's ticket from the cloud service and offers to print it or, with Ingenico
 * as the provider, to refund it. `load` keeps the ticket in the closure and `run` takes it from
 * there, so `load` must have succeeded first.
 */
import { inject } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { TpaAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import type { TpaTicket } from '../../core/records/tpa-ticket.model';
import { Settings } from '../../core/session/settings';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { actionKey, type DocumentSource } from './document-source';

const GONE = 'Ocorreu um erro ao carregar o talão. Por favor verifique as ligações e tente novamente.';

/** What a card terminal printed for a payment. */
export function cardTicket(id: number): DocumentSource {
  // `inject` works only in an injection context, so callers must provide one, as `ngOnInit` of the
  // modal does.
  const apiRoutes = inject(ApiRoutesService);
  const ingenico = inject(IngenicoService);
  const settings = inject(Settings);
  let ticket: TpaTicket;

  return {
    isOneShot: true,
    async load() {
      ticket = await apiRoutes.getTpaTicket(id);
      // A record without printed text counts as a failed load, so no page and no keys are given.
      if (!ticket.ticket) throw GONE;
      return {
        name: '',
        key: 'Consulta de Talão TPA',
        states: [],
        page: html`<pre>${ticket.ticket}</pre>`,
        documentActions: [
          actionKey('print-tpa-ticket', 'Imprimir Talão', 'print-outline'),
          ...(settings.tpaPaymentSystemProvider === 'ingenico'
            ? [actionKey('refund-tpa-ticket', 'Efectuar Devolução', 'refresh-outline', 'warning')]
            : []),
        ],
        printActions: [],
      };
    },
    async run(action) {
      if (action === 'print-tpa-ticket') return ingenico.printTicket(ticket.ticket);
      // Whatever isn't the print key ends up here, so a third action needs its own branch above.
      const refund = await ingenico.askIngenicoRefundData({
        refund_tpa: ticket.tpa_id,
        refund_date: ticket.transaction_date,
        refund_time: ticket.transaction_time,
        refund_amount: Number(ticket.transaction_value),
      });
      // A failed refund is turned into Cancelled, while a rejection from the question before it
      // passes on unchanged.
      await ingenico.ingenicoAction(TpaAction.REFUND, { ...refund }).catch(() => {
        throw new Cancelled();
      });
    },
  };
}
