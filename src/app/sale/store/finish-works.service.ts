import { inject, Injectable } from '@angular/core';
import { KitchenPlansService } from '../kitchen/kitchen-plans.service';
import { LineTransfersService } from '../tables/line-transfers.service';
import { SaleRestService } from '../tables/sale-rest.service';

/**
 * Has everybody there who finishes such works: they begin as soon as they are there. After a restart the kitchen waits
 * for its tickets, and other terminals for what has been paid of a table, whether or not somebody goes on selling here.
 */
@Injectable({ providedIn: 'root' })
export class FinishWorksService {
  constructor() {
    inject(KitchenPlansService);
    inject(LineTransfersService);
    inject(SaleRestService);
  }
}
