import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** A named slot for one removal operation: filling it again first ends what it held. */
export class Slot {
  private remove: (() => void) | null = null;

  keep(remove: (() => void) | { unsubscribe(): void }): void {
    this.clear();
    this.remove = typeof remove === 'function' ? remove : () => remove.unsubscribe();
  }

  clear(): void {
    const remove = this.remove;
    this.remove = null;
    remove?.();
  }
}

/** The channels through which services and screens that do not know each other signal each other. */
@Injectable({ providedIn: 'root' })
export class HandlersService {
  readonly posSidebarSaleSubject = new Subject<boolean>();
  readonly gotoTablesSubject = new Subject<boolean>();
  readonly activeSalesmanSubject = new Subject<number | null>();
  readonly familiesSubject = new Subject<boolean>();
  readonly productsSubject = new Subject<number | null>();
  readonly settingsSubject = new Subject<boolean>();
  readonly restSubject = new Subject<boolean>();
  readonly posTpaSubject = new Subject<Record<string, unknown>>();

  readonly posSidebarSaleSubscription = new Slot();
  readonly gotoTablesSubscription = new Slot();
  readonly activeSalesmanSubscription = new Slot();
  readonly activeSalesmanTablesSubscription = new Slot();
  readonly activeSalesmanSidebarSubscription = new Slot();
  readonly screenOrientationSubscription = new Slot();
  readonly familiesSubscription = new Slot();
  readonly productsSubscription = new Slot();
  readonly settingsSubscription = new Slot();
  readonly restSubscription = new Slot();
  readonly syncSubscription = new Slot();
}
