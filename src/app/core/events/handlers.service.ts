import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The channels through which services and screens that do not know each other signal each other. */
@Injectable({ providedIn: 'root' })
export class HandlersService {
  readonly posSidebarSaleSubject = new Subject<boolean>();
  readonly gotoTablesSubject = new Subject<boolean>();
  readonly activeSalesmanSubject = new Subject<number | null>();
  readonly posTpaSubject = new Subject<Record<string, unknown>>();
}
