/*
 * Shows, replaces or clears the picture of a product. A menu leads to a preview, the camera, a
 * file or the shared album, and what is picked there goes on to the cloud service. Picking comes
 * first and saving second: the requests that alter a picture run through one shared step, which
 * shows the loading text, handles a failure and tells the rest of the program on success. Photos
 * are uploaded as image data, while an album picture is saved only by its path.
 */
import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { ListReset } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import { offered } from '../../components/menus/menu.rules';
import type { SelectOption } from '../../components/pickers/select-option';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { Cancelled } from '../../core/cancelled';
import type { Photo } from '../../core/images/camera';
import { ImagesService } from '../../core/images/images.service';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import { LoadersService } from '../../core/overlays/loaders.service';
import { lackingRight } from '../../core/rights/lacking-right.rules';
import { PermissionsService } from '../../core/rights/permissions.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { LibraryService } from '../../sale/library/library.service';
import { albumFolder, type AlbumRow, albumRows } from './picture-album.rules';

type ImageAction = 'view-image' | 'take-photo' | 'select-from-album' | 'select-from-folder' | 'clear-image';

/**
 * Counted in characters of the data URL, not in bytes. Base64 takes 4 characters for 3 bytes, so
 * the limit is met by an image of roughly 1.5 million bytes.
 */
const LARGEST = 2_000_000;
const SHRUNK_TO = 1000;
const SAVING = 'A Guardar Imagem...<br>Por Favor Aguarde.';

/** The picture of a product: a photo of the shop's own, or one of the album that all shops share. */
@Injectable({ providedIn: 'root' })
export class ProductImagesService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly changes = inject(RecordChanges);
  private readonly images = inject(ImagesService);
  private readonly library = inject(LibraryService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly selectors = inject(SelectorsService);

  async openProductImageOptions(id: Id): Promise<void> {
    // A product that isn't in the library counts as one without a picture.
    const { pos_image_path, photo_image_path } = this.library.getProductLibraryById(id) ?? {};
    // The album picture wins over the photo when both are set. Clearing follows the same
    // preference, so it removes the picture that was on show.
    const picture = pos_image_path || photo_image_path;
    const mayChange = this.permissions.hasPermissionChangeProduct();
    // Without a picture and without the right, the menu would be empty. Without the right but with
    // a picture, viewing remains.
    if (!mayChange && !picture) return this.loaders.refuse(...lackingRight('alterar Produtos'));
    const choice = await this.selectors.openSelectOptionModal(
      offered<SelectOption<ImageAction>>([
        { when: !!picture, value: 'view-image', text: 'Ver Imagem', icon: 'eye-outline' },
        { when: mayChange, value: 'take-photo', text: 'Tirar Fotografia', icon: 'image-outline' },
        { when: mayChange, value: 'select-from-album', text: 'Escolher do Album', icon: 'apps-outline' },
        {
          when: mayChange,
          value: 'select-from-folder',
          text: 'Escolher Ficheiro',
          icon: 'file-tray-outline',
        },
        {
          when: mayChange && !!picture,
          value: 'clear-image',
          text: 'Apagar Imagem',
          icon: 'trash-outline',
          color: 'danger',
        },
      ]).map((option) => ({ ...option, size: 4 })),
    );
    switch (choice) {
      case 'view-image': {
        // The menu must wait until the preview is closed. Opening it again reads the library
        // afresh, so a picture changed meanwhile is taken into account.
        const preview = await this.images.photoPreview(picture, 'Imagem do Produto');
        await preview?.closed;
        // Whoever has seen it knows what to do with it. Without the right there is nothing to choose.
        return mayChange ? this.openProductImageOptions(id) : undefined;
      }
      case 'take-photo':
        // The photo is taken before the saving step starts, so leaving the camera shows no loading
        // text and is not reported as a failed save.
        return this.upload(id, await this.images.takePhoto());
      case 'select-from-folder':
        return this.upload(id, await this.images.getPhotoAlbum());
      case 'select-from-album': {
        // Outside the saving step as well, so the loading text doesn't cover the album while
        // somebody is choosing.
        const path = await this.selectFromPOSAlbum();
        return this.change(id, 'Guardar Imagem', SAVING, () => this.apiRoutes.uploadPosImagePath(id, path));
      }
      case 'clear-image':
        return this.change(id, 'Apagar Imagem', 'A Limpar Imagem do Produto...<br>Por Favor Aguarde.', () =>
          pos_image_path ? this.apiRoutes.clearPosImagePath(id) : this.apiRoutes.clearPhotoImagePath(id),
        );
    }
  }

  /** The path of a picture of the shared album. Where that can't be read, there is nothing to choose from. */
  async selectFromPOSAlbum(): Promise<string> {
    // Fetches a folder and turns it into rows; both the first page and later folders come through
    // here.
    const rows = async (folder: string) =>
      albumRows(await this.apiRoutes.getPosImageBucketUrl(folder), folder);
    // Whatever went wrong is replaced by a cancellation, so the caller sees the same as when the
    // operator leaves.
    const leave = () => {
      throw new Cancelled();
    };
    // Carries the rows of a newly opened folder into the list already on screen, so one dialog
    // serves the whole walk through the album.
    const onReset = new Subject<ListReset>();
    const items = await this.loaders.showWhile('A Carregar Album...<br>Por Favor Aguarde.', () =>
      rows(albumFolder('')).catch(leave),
    );
    return dialogAnswer<string>(
      (answer) =>
        this.lists.open<AlbumRow>({
          title: 'Seleccione uma Foto:',
          items,
          onReset,
          // Only pictures have a path, and picking one ends the dialog. Folders and the way back
          // have opens instead. The title row of the top folder has neither, so touching it does
          // nothing.
          itemClick: ({ _item: { path, opens } }, dialog) => {
            if (path) answer(path);
            else if (opens) void dialog.whileBusy(async () => onReset.next(await rows(opens))).catch(leave);
          },
        }),
      { atOnce: true },
    );
  }

  private upload(id: Id, { dataUrl }: Photo): Promise<void> {
    // Resizing happens inside the request, so the loading text covers it and an unreadable image
    // is handled like a failed upload.
    return this.change(id, 'Guardar Imagem', SAVING, async () =>
      this.apiRoutes.uploadPhotoImagePath(id, await this.inSize(dataUrl)),
    );
  }

  /** A good camera's photo is larger than the cloud service takes, and far larger than a tile shows. */
  private async inSize(dataUrl: string): Promise<string> {
    // Exactly 2,000,000 characters still goes through unchanged; one more and the photo is resized
    // within 1000 by 1000.
    if (dataUrl.length <= LARGEST) return dataUrl;
    return this.images.resizePhoto(dataUrl, SHRUNK_TO, SHRUNK_TO).catch(() => {
      throw 'Não foi possível ler esta imagem. Por favor escolha outra.';
    });
  }

  /**
   * The request comes as a function so that it starts only once the loading text is being handled.
   */
  private async change(id: Id, action: string, text: string, request: () => Promise<unknown>): Promise<void> {
    try {
      await this.loaders.showWhile(text, request, { goesOn: true });
    } catch (error) {
      // Returns here so that a failed request is never told as a change.
      return this.loaders.handleLoadingMessageError(action, error);
    }
    // Told only after the request succeeded, and not waited for, so the caller gets its result
    // without depending on the listeners.
    void this.changes.tell('products', id);
  }
}
