import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { environment } from '../../core/environment';
import { FramedPageComponent } from './framed-page.component';
import { reportAddress } from './report-address.rules';

/** A report of the cloud service, in a frame that fills the dialog. */
@Component({
  selector: 'component-open-report',
  imports: [FramedPageComponent],
  template: `
    <component-framed-page
      #page
      [title]="title()"
      [subTitle]="subTitle()"
      [canPrint]="!!address()"
      (dismiss)="dismiss.emit()"
    >
      @if (frameUrl(); as url) {
        <iframe
          #frame
          class="tk-frame"
          [src]="url"
          [title]="title() || 'Relatório'"
          allowfullscreen
          (load)="page.follow(frame)"
        ></iframe>
      }
    </component-framed-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenReportComponent {
  readonly title = input('');
  readonly subTitle = input('');
  readonly url = input('');
  readonly dismiss = output<void>();

  private readonly sanitizer = inject(DomSanitizer);

  protected readonly address = computed(() => reportAddress(this.url(), environment.BASE_URL));
  protected readonly frameUrl = computed(() => {
    const address = this.address();
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });
}
