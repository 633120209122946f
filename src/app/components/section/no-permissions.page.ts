import { ChangeDetectionStrategy, Component } from '@angular/core';
import { PageHeaderComponent } from '../chrome/page-header.component';
import { NoPermissionsComponent } from '../panels/no-permissions.component';

/** The page of a section of which the operator may see nothing. */
@Component({
  selector: 'app-no-permissions',
  imports: [NoPermissionsComponent, PageHeaderComponent],
  template: `
    <component-page-header [options]="{ home: true, useMenu: true }" />
    <component-no-permissions />
  `,
  host: { class: 'ion-page' },
  styles: `
    :host {
      padding: var(--tk-gap);
    }
    component-no-permissions {
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoPermissionsPage {}
