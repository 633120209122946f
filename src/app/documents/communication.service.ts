import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { failureText } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';

/** Tells the tax authority about documents. */
@Injectable({ providedIn: 'root' })
export class CommunicationService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);

  /**
   * All documents that it doesn't know yet. That may take minutes, for which nobody waits: whoever stands there by then
   * reads how it ended, and what he has opened since stays. True where the operator has waited.
   */
  async bulkCommunicatePosDocs(): Promise<boolean> {
    const wait = this.loaders.presentLoadingMessage(
      'A Comunicar os Documentos Pendentes...<br>Por Favor Aguarde.',
      true,
    );
    try {
      const { total_selected, total_communicated } = await this.apiRoutes
        .bulkCommunicatePosDocs()
        .finally(() => wait.hide());
      if (!wait.isGivenUp) await this.loaders.closeAllOverlays();
      if (total_selected > total_communicated) {
        this.loaders.showErrorMessage('Comunicação não Concluiu com Sucesso!');
      } else {
        this.loaders.showSuccessMessage('Comunicação Concluída com Sucesso!');
      }
      return !wait.isGivenUp;
    } catch (error) {
      if (isCancelled(error)) throw error;
      if (wait.isGivenUp) {
        this.loaders.showErrorMessage('Erro ao Comunicar Documentos Pendentes', failureText(error));
        throw error;
      }
      await this.loaders.closeAllOverlays();
      this.loaders.handleLoadingMessageError('Comunicar Documentos Pendentes', error);
      throw error;
    }
  }
}
