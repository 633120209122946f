import { inject, Injectable } from '@angular/core';
import { AbandonedCashService } from '../device-money/abandoned-cash.service';
import { KitchenPlansService } from '../kitchen/kitchen-plans.service';
import { LineTransfersService } from '../tables/line-transfers.service';
import { SaleRestService } from '../tables/sale-rest.service';
import { UnfinishedWorksService } from './unfinished-works.service';

/**
 * Has everybody there who finishes such works. After a restart the kitchen waits
 * for its tickets, and other terminals for what has been paid of a table, whether or not somebody goes on selling here.
 */
@Injectable({ providedIn: 'root' })
export class FinishWorksService {
  private readonly works = inject(UnfinishedWorksService);

  constructor() {
    inject(AbandonedCashService);
    inject(KitchenPlansService);
    inject(LineTransfersService);
    inject(SaleRestService);
  }

  begin(): void {
    this.works.lookSoon();
  }
}
