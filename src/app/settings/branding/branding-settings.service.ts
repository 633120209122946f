/*
 * Lets staff edit, upload and clear the branding that the agent holds, and shows its pictures.
 * Requests go through `DevicesService` and, but for the first load of the form, through `send`,
 * which adds the waiting message and one common refusal. Every completed change ends by telling
 * `RecordChanges` about the settings, after the agent has answered. The service holds no branding
 * of its own: each operation that needs it reads it afresh.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { Cancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { ImagesService } from '../../core/images/images.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { BrandingPicture } from '../../core/records/agent.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { brandingSection, changedBranding, COLOR_HELP, wrongColor } from './branding-form.rules';

const TITLE = 'Configurações de Branding';

/** The company's own look, which the master station's agent keeps for all of its stations. */
@Injectable({ providedIn: 'root' })
export class BrandingSettingsService {
  private readonly changes = inject(RecordChanges);
  private readonly devices = inject(DevicesService);
  private readonly forms = inject(FormsService);
  private readonly images = inject(ImagesService);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);

  /** `row` says what of it: "brand-intro-color". */
  async edit(row: string): Promise<void> {
    await this.refuseOthersThanStaff();
    // This reading fills the form and is kept as the `opened` state that the confirmation compares
    // with.
    const branding = await this.loaders
      .showWhile(`A Carregar ${TITLE}...<br>Por Favor Aguarde.`, () => this.devices.posBrandingGetAll())
      .catch(this.loaders.explain(TITLE));
    const section = brandingSection(row, branding);
    // A row without a form ends here quietly, and no change is told.
    if (!section) return;
    await this.forms.open({
      title: TITLE,
      fields: [section],
      ...(row.endsWith('-color') && { extraButton: { helpTexts: [COLOR_HELP] } }),
      confirm: async (values) => {
        const wrong = wrongColor(values);
        // Has to throw to keep the colours below from being sent. The typed value goes through the
        // `html` tag, as it is shown inside markup; the help text has a line break of its own and
        // is appended as it is.
        if (wrong) this.loaders.fail('Guardar Cores', html`"${wrong}" não é uma cor.<br />` + COLOR_HELP);
        await this.send(async () => {
          // Read again at the moment of saving, since a colleague may have changed other keys
          // while the form stood open.
          const newest = await this.devices.posBrandingGetAll();
          // Keys are written one after another, so a failure midway leaves the earlier ones stored
          // and the later ones unsent.
          for (const [key, value] of changedBranding(values, branding, newest))
            await this.devices.posBrandingSetValue(key, value);
        });
      },
    });
    await this.changes.tell('settings');
  }

  /** Shows the picture, or has one chosen where there is none. */
  async openPicture(key: BrandingPicture): Promise<void> {
    const branding = await this.send(() => this.devices.posBrandingGetAll());
    const picture = branding[key];
    if (picture) {
      await this.images.photoPreview(await this.devices.posBrandingGetImageUrl(String(picture)));
      return;
    }
    // Asked only now: looking at an existing picture is open to everyone, choosing a new one is
    // not.
    await this.refuseOthersThanStaff();
    const { dataUrl, format } = await this.images.getPhotoAlbum();
    // Not by `fetch`: the till may only reach its own services.
    const bytes = Uint8Array.from(atob(dataUrl.split(',')[1]!), (char) => char.charCodeAt(0));
    const file = new File([bytes], `image.${format}`, { type: `image/${format}` });
    await this.send(() => this.devices.posBrandingSetImage(key, file));
    await this.changes.tell('settings');
  }

  async clearPicture(key: BrandingPicture): Promise<void> {
    await this.refuseOthersThanStaff();
    await this.send(() => this.devices.posBrandingClearImage(key));
    await this.changes.tell('settings');
  }

  async clearAll(): Promise<void> {
    await this.refuseOthersThanStaff();
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Repor Valores de Origem?',
      'Ao confirmar, serão repostas todas as personalizações conforme estavam originalmente.<br>Todas as configurações e imagens usadas serão perdidas.',
      { color: 'danger', confirmText: 'Sim, Repor Valores' },
    );
    // Throwing, rather than returning, tells the caller that nothing was done and skips both the
    // clearing and the notice.
    if (!isConfirmed) throw new Cancelled();
    await this.send(() => this.devices.posBrandingClearAll());
    await this.changes.tell('settings');
  }

  /**
   * Callers simply go on after awaiting this, so it protects them only because `refuse` rejects.
   * It must come before any request that writes.
   */
  private async refuseOthersThanStaff(): Promise<void> {
    if (!this.settings.isStaff)
      await this.loaders.refuse(
        'Não tem permissões de edição',
        'Não tem permissões para editar as configurações de branding.',
      );
  }

  /**
   * Whatever goes wrong in `request`, the user reads the same advice about the peripherals
   * software; the original error is not passed on. Several calls in one `request` share a single
   * waiting message, as in `edit`.
   */
  private send<T>(request: () => Promise<T>): Promise<T> {
    return this.loaders
      .showWhile(`A Guardar ${TITLE}...<br>Por Favor Aguarde.`, request, { noDismiss: true })
      .catch(() =>
        this.loaders.refuse(
          'Não foi possível efectuar a operação',
          'Certifique-se que o Software de Periféricos está a correr antes de voltar a tentar.',
        ),
      );
  }
}
