import { inject, Injectable } from '@angular/core';
import { environment } from '../environment';
import { type DialogHandle, Dialogs } from '../overlays/dialogs.service';
import { LAZY_SCREENS } from '../overlays/lazy-screens';
import { PlatformService } from '../platform/platform.service';
import { Camera, Photo, PhotoSource } from './camera';
import { fitInto, imagePath } from './images.rules';

/** Everything about pictures: where they are found, small copies of them, new ones, and a large view. */
@Injectable({ providedIn: 'root' })
export class ImagesService {
  private readonly camera = inject(Camera);
  private readonly dialogs = inject(Dialogs);
  private readonly platformService = inject(PlatformService);
  private readonly screens = inject(LAZY_SCREENS);

  getImagePath(reference?: string | null): string {
    const { isProduction } = this.platformService;
    return imagePath(reference, { isProduction, baseUrl: environment.BASE_URL });
  }

  /** Null when there is no picture or it can't be loaded. */
  async loadImageBase64(reference?: string | null, width = 70, height = 70): Promise<string | null> {
    if (!reference) return null;
    return this.resizePhoto(this.getImagePath(reference), width, height).catch(() => null);
  }

  takePhoto(): Promise<Photo> {
    return this.getPhoto('camera');
  }

  getPhotoAlbum(): Promise<Photo> {
    return this.getPhoto('library');
  }

  getPhoto(source: PhotoSource): Promise<Photo> {
    return this.camera.take(source);
  }

  /** Resolves as soon as the picture is shown. */
  async photoPreview(url?: string | null, title = '', subTitle = ''): Promise<DialogHandle | undefined> {
    const preview = await this.screens.imagePreview?.();
    if (!preview) return undefined;
    const dialog = this.dialogs.open(preview, {
      label: title || 'Imagem',
      inputs: { url, title, subTitle },
      on: { dismiss: () => void dialog.close() },
      cssClass: 'modal-large',
    });
    return dialog;
  }

  /** A copy as an inline PNG that fills the box; its proportions stay. */
  async resizePhoto(address: string, width = 260, height = 260): Promise<string> {
    const picture = new Image();
    // Pictures of another origin may be drawn, but not read back, unless they are asked for like this.
    picture.crossOrigin = 'anonymous';
    picture.src = address;
    await picture.decode();
    const box = { width: width || 260, height: height || 260 };
    const canvas = Object.assign(document.createElement('canvas'), fitInto(picture, box));
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height);
    return canvas.toDataURL('image/png');
  }
}
