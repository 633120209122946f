import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { TpaTicket } from '../../core/records/tpa-ticket.model';
import { IngenicoService } from '../../devices/card-terminal/ingenico.service';
import { needsSignature } from '../../devices/card-terminal/tpa-ticket.rules';

/** Some cards are paid with by hand. */
@Injectable({ providedIn: 'root' })
export class SignatureService {
  private readonly ingenico = inject(IngenicoService);
  private readonly loaders = inject(LoadersService);

  /**
   * Prints the merchant's copy, once more where there is no paper, and waits until the customer has signed it, not for the
   * printer; nothing where the card needs no signature.
   */
  async ask({ extra_data: data, ticket }: TpaTicket): Promise<void> {
    if (!needsSignature({ data }) || !ticket) return;
    let isSigned = false;
    while (!isSigned) {
      void this.ingenico.printTicket(ticket);
      isSigned = await this.loaders.confirmActionAlert(
        'Assinatura do Cliente!',
        'O pagamento requer a assinatura do Cliente<br>no Talão impresso.<br><br>Certifique-se que o Talão está assinado antes de prosseguir e mantenha-o na sua posse após finalizada a venda.',
        {
          color: 'danger',
          confirmText: 'Assinatura Verificada!',
          cancelText: 'Imprimir Novamente',
          mustChoose: true,
        },
      );
    }
  }
}
