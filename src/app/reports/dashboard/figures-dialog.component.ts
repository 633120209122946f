/*
 * Shows figures that are already worked out in a dialog, and acts on nothing itself. The sections
 * come in through `figures`; a choice or the wish to close goes out as an event, for the listener
 * to carry out.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { DashboardFiguresComponent } from './dashboard-figures.component';
import type { FiguresDialog } from './figures.rules';
import type { Shortcuts } from './shortcuts.rules';

/** The month's figures of each location. */
@Component({
  selector: 'component-figures-dialog',
  imports: [DashboardFiguresComponent, FooterScrollerPosComponent, PageHeaderComponent],
  template: `
    <component-page-header
      [options]="{ title: figures().title, subTitle: figures().subTitle, useDismiss: true }"
      (dismiss)="dismiss.emit()"
    />
    <div #body class="tk-body tk-scroll">
      <component-dashboard-figures [sections]="figures().sections" (choose)="choose.emit($event)" />
    </div>
    <component-footer-scroller-pos [content]="body" [cancel]="true" (dismiss)="dismiss.emit()" />
  `,
  // No location comes before the others.
  styles: `
    component-dashboard-figures {
      --first-amount: 1.1875rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FiguresDialogComponent {
  readonly figures = input.required<FiguresDialog>();
  /**
   * Passes on the whole list of shortcuts that was touched. Picking one of them is left to the
   * listener.
   */
  readonly choose = output<Shortcuts>();
  /**
   * Sent by the header and the footer alike. Nothing here removes the dialog.
   */
  readonly dismiss = output();
}
