/*
 * Shows one fixed sentence saying that this screen does not yet exist in this version.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'app-orders-offline-pos',
  template: '<p class="tk-empty">Este ecrã ainda não existe nesta versão.</p>',
  host: { class: 'ion-page tk-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrdersOfflinePosPage {}
