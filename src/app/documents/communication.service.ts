import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';

/** Tells the tax authority about documents. */
@Injectable({ providedIn: 'root' })
export class CommunicationService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);

  /** All documents that it doesn't know yet. */
  async bulkCommunicatePosDocs(): Promise<true> {
    try {
      const { total_selected, total_communicated } = await this.loaders.showWhile(
        'A Comunicar os Documentos Pendentes...<br>Por Favor Aguarde.',
        () => this.apiRoutes.bulkCommunicatePosDocs(),
      );
      await this.loaders.closeAllOverlays();
      if (total_selected > total_communicated) {
        this.loaders.showErrorMessage('Comunicação não Concluiu com Sucesso!');
      } else {
        this.loaders.showSuccessMessage('Comunicação Concluída com Sucesso!');
      }
      return true;
    } catch (error) {
      // What has been opened since stays.
      if (isCancelled(error)) throw error;
      await this.loaders.closeAllOverlays();
      this.loaders.handleLoadingMessageError('Comunicar Documentos Pendentes', error);
      throw error;
    }
  }
}
