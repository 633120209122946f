/*
 * Shows one picture under a heading and passes the header's dismiss on as its own event, so
 * closing is left to the host. The address comes from `url` by way of the images service.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { NO_IMAGE } from '../../core/images/images.rules';
import { ImagesService } from '../../core/images/images.service';
import { PageHeaderComponent } from '../chrome/page-header.component';

/** One picture, as large as the dialog allows. */
@Component({
  selector: 'component-image-preview',
  imports: [PageHeaderComponent],
  template: `
    <component-page-header
      [options]="{ title: heading(), subTitle: subTitle() || 'Visualizar Imagem', useDismiss: true }"
      (dismiss)="dismiss.emit()"
    />
    <div class="picture"><img [src]="address()" [alt]="heading()" (error)="address.set(placeholder)" /></div>
  `,
  styleUrl: './image-preview.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImagePreviewComponent {
  private readonly images = inject(ImagesService);

  readonly title = input('');
  readonly subTitle = input('');
  readonly url = input<string | null>();
  readonly dismiss = output();

  protected readonly placeholder = NO_IMAGE;
  protected readonly heading = computed(() => this.title() || 'Imagem');
  /**
   * Writable, unlike a computed, because a failed load sets the placeholder here. A changed `url`
   * works the address out anew and drops that placeholder, so the next picture gets its own try.
   */
  protected readonly address = linkedSignal(() => this.images.getImagePath(this.url()));
}
