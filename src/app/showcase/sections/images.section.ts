/*
 * Offers two photo previews, one with a picture path and one with null and a name, and a choice
 * from the album. The chosen picture goes from getPhotoAlbum through loadImageBase64 into a
 * signal, which the template shows as an image.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ImagesService } from '../../core/images/images.service';

@Component({
  selector: 'app-section-images',
  template: `
    <button type="button" class="tk-key" (click)="images.photoPreview('assets/icon/favicon.png')">
      Ver Imagem
    </button>
    <button type="button" class="tk-key" (click)="images.photoPreview(null, 'Café Pingado')">
      Sem Imagem
    </button>
    <button type="button" class="tk-key" (click)="choose()">Escolher do Album</button>
    @if (small(); as picture) {
      <img [src]="picture" alt="Imagem escolhida, em pequeno" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      gap: var(--tk-gap);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImagesSection {
  protected readonly images = inject(ImagesService);
  /**
   * Null until a first choice has succeeded, and the template draws no image element for it.
   */
  protected readonly small = signal<string | null>(null);

  protected async choose(): Promise<void> {
    const { dataUrl } = await this.images.getPhotoAlbum();
    this.small.set(await this.images.loadImageBase64(dataUrl));
  }
}
