/*
 * Lets the operator pick a new state for one garment, stores it through the API and returns a copy
 * of the row with that state. The picker comes before the request, so leaving it sends nothing.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { ServiceStatus } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ConsultRow } from '../../core/records/consult-row.model';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';

/** How far the laundry is with what a customer has left. */
@Injectable({ providedIn: 'root' })
export class LaundryJobsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  /** Gives the job as it is stored then; rejects with `Cancelled` when it stays as it was. */
  async changeStatus(job: ConsultRow): Promise<ConsultRow> {
    // `id` is the sale and `detail_id` the garment within it; a row without the latter sends 0.
    const { id, detail_id = 0, detail_service_status } = job;
    // A row without a state counts as received, as in `laundryRow`, so the picker ticks what the
    // list shows.
    const current = detail_service_status || ServiceStatus.received;
    // Drops the choice numbered 0, which stands for no state: of [0, ''] and [3, 'Pronto'] only
    // the second is offered.
    const choices = this.settings.serviceStatusChoices.filter(([value]) => Number(value));
    const status = await this.selectors.openSelectOptionModal(
      choices.map(([value, text]) => ({
        value: Number(value),
        text,
        icon: isSameId(value, current) ? 'checkbox-outline' : 'square-outline',
      })),
      current,
      { title: 'Seleccione o Estado do Trabalho:' },
    );
    await this.loaders
      .showWhile(
        'A Alterar Estado do Trabalho...<br>Por Favor Aguarde.',
        () => this.apiRoutes.updateLaundryDetailStatus(id, detail_id, status),
        { noDismiss: true },
      )
      .catch(this.loaders.explain('Alterar Estado do Trabalho'));
    // The caller's `job` isn't changed, so the caller has to put this copy in its place.
    return { ...job, detail_service_status: status };
  }
}
