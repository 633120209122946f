/*
 * Shows the sale that the PaymentDesk holds and hands the operator's touches to it. The component
 * stores nothing of the sale itself: it opens the desk once, derives what it shows through
 * computed signals, and the rules files turn the sale into rows. A touch calls the desk or the
 * section actions, the desk changes its sale, and the signals bring the result back to the screen.
 * Whatever ends the payment reaches the parent through one promise, not through the method that
 * was touched.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  ElementRef,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { CardActionsComponent } from '../../components/cards/card-actions.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { followScrolling } from '../../components/chrome/scrolling';
import type { ListItemId } from '../../components/lists/rows/list-item';
import { ListItemsComponent } from '../../components/lists/list-items.component';
import { WHOLE_LIST } from '../../components/lists/rows/drawn-rows';
import { SegmentComponent } from '../../components/pickers/segment.component';
import { PaymentMechanism } from '../../core/enums';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale, SalePayment } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { salesmanWords } from '../../salesman/salesman.rules';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { devicePayments } from '../../sale/device-money/device-money.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import type { PaymentOutcome } from '../payment-outcome.model';
import { PaymentTermsService } from '../payment-terms.service';
import { canFinalize, isPaidAtClose } from '../payments.rules';
import { requestedCustomer, requestedPayment } from './digital-request.rules';
import { PaymentDesk } from './payment-desk';
import { lineItems, methodItems, SPLIT_TABLE, termItems } from './payment-lists.rules';
import {
  customerRows,
  natureRows,
  owedOrChange,
  paymentTitle,
  totalNote,
  totalsRows,
} from './payment-sections.rules';
import { SaleSectionActions } from './sale-section-actions';

/** Where a sale is paid and becomes a document. */
@Component({
  selector: 'component-sale-finalize-pos',
  imports: [CardActionsComponent, IconComponent, ListItemsComponent, PageHeaderComponent, SegmentComponent],
  providers: [PaymentDesk, SaleSectionActions],
  templateUrl: './sale-finalize-pos.component.html',
  styleUrl: './sale-finalize-pos.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleFinalizePosComponent implements OnInit {
  private readonly actions = inject(SaleActionsService);
  private readonly settings = inject(Settings);
  /**
   * Provided by this component, so each screen has a desk of its own, which is over when the
   * screen is destroyed.
   */
  private readonly desk = inject(PaymentDesk);
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  private readonly sections = inject(SaleSectionActions);
  private readonly storage = inject(SaleStorageService);
  private readonly terms = inject(PaymentTermsService);

  /**
   * Handed to the desk once, when the screen starts. A later value doesn't reach the desk, so
   * another sale needs a new screen or a change through the desk.
   */
  readonly sale = input.required<PosSale>();
  /** Only the total, the payments and the keys. */
  readonly isSimple = input(false);

  /**
   * Emitted once at most, since the desk settles its promise a single time.
   */
  readonly outcome = output<PaymentOutcome>();

  /**
   * The desk's sale may already contain a payment that is still being stored. The input serves
   * only until the desk has a sale.
   */
  protected readonly open = computed(() => this.desk.sale() ?? this.sale());
  /**
   * Not the same as the desk's own isBusy: while a payment is merely being stored this stays
   * false, because the desk lets one touch wait for its turn.
   */
  protected readonly isBusy = computed(() => !this.desk.takesTouches());
  protected readonly title = computed(() => paymentTitle(this.open()));
  protected readonly showsLeft = computed(() => this.open().is_valued || Boolean(this.open().is_reservation));
  protected readonly showsPayment = computed(() => {
    const sale = this.open();
    return sale.is_valued && !sale.is_reservation && !sale.is_internal_consumption;
  });
  protected readonly isPaidAtClose = computed(() => isPaidAtClose(this.open()));
  protected readonly isWeb = this.platform.isWeb;
  /** Of what scrolls, the method list is the longest. */
  private readonly scrolled = viewChild<string, ElementRef<HTMLElement>>('ways', { read: ElementRef });
  /**
   * The list exists only once the view is drawn, so its element is passed as a signal that starts
   * out undefined.
   */
  protected readonly scrolling = followScrolling(computed(() => this.scrolled()?.nativeElement));
  protected readonly usesTabs = this.settings.terminalPosUseLayoutTabs;

  protected readonly totalLabel = computed(() => `Total${this.open().is_tax_included ? '' : ' s/IVA'}:`);
  /** Nothing is owed any more: what counts now is the change. */
  protected readonly isPaid = computed(
    () => isPaidAtClose(this.open()) && this.open().payments.length > 0 && this.open().total_due_amount <= 0,
  );
  /**
   * Kept in one place because both the first readout and the totals show it.
   */
  private readonly changeText = computed(() => this.actions.calculateAmountChangeWithoutTip(this.open()));
  /** On a phone, and in a window as small, the screen ends before the totals: it stands in the first readout. */
  private readonly endsEarly = this.usesTabs || innerWidth < 700 || innerHeight < 520;
  /**
   * An empty text where the totals have room, or where nothing is received yet. The window is
   * measured once, when the screen is created, so a later resize doesn't move the note.
   */
  protected readonly dueNote = computed(
    () => (this.endsEarly && owedOrChange(this.open(), this.changeText())) || '',
  );
  /**
   * What is owed or given back takes the place of price line and seats, and leaves it again when
   * there is nothing to tell.
   */
  protected readonly totalNote = computed(
    () => this.dueNote() || totalNote(this.open(), this.platform.isWeb, this.settings),
  );
  /**
   * Splitting is offered only on the web, in a restaurant that bills by tables, and not for a sale
   * that is itself a part of a table.
   */
  protected readonly methods = computed(() =>
    methodItems(
      this.open(),
      this.settings,
      this.platform.isWeb &&
        this.settings.terminalPosLayoutModeIsRestaurant &&
        this.settings.isPosBillingSystemTables &&
        !this.open().is_partial,
    ),
  );
  /** In two columns, unless there are so many that only those in view are drawn. */
  protected readonly areKeys = computed(() => {
    // Counts rows, not methods: five methods and the row for splitting make six, which is enough
    // for two columns.
    const count = this.methods().length;
    return count > 5 && count <= WHOLE_LIST;
  });
  /** What a device has taken, it can give back. */
  protected readonly taken = computed(() =>
    devicePayments(this.open(), this.settings).map((payment) => ({
      payment,
      text: `Devolver Pagamento (${payment.payment_mechanism === PaymentMechanism.cash ? 'ALICE4Cash' : 'TPA'})`,
    })),
  );
  /**
   * The simple screen leaves these out, and so does a whole table; only a guest who pays a part
   * sees what it holds.
   */
  protected readonly lines = computed(() =>
    this.isWeb && this.open().is_partial && !this.isSimple() ? lineItems(this.open()) : [],
  );
  protected readonly paymentTerms = computed(() => termItems(this.open(), this.settings.paymentTerms));
  protected readonly totals = computed(() =>
    totalsRows(this.open(), {
      posUseTips: this.settings.posUseTips,
      change: this.changeText(),
      dueDate: this.terms.getPaymentDueDate(this.open()),
    }),
  );
  /**
   * A zone that isn't found counts as one that doesn't ask for the number of guests. Where the
   * print options name no copies, or 0, the row shows 1.
   */
  protected readonly nature = computed(() =>
    natureRows(this.open(), {
      isWeb: this.platform.isWeb,
      asksSeats:
        this.settings.terminalPosLayoutModeIsRestaurant &&
        this.settings.isPosBillingSystemTables &&
        Boolean(this.settings.getRestZone(this.open().table_zone)?.ask_customer_count),
      posUseSalesmanAuthentication: this.settings.posUseSalesmanAuthentication,
      salesmanWord: salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant).one,
      copies: this.desk.options().print_copies || 1,
    }),
  );
  protected readonly customer = computed(() =>
    customerRows(this.open(), this.settings, this.permissions.hasPermissionNewCustomer()),
  );

  /**
   * Null switches off both lists of requests below, outside restaurants and on the simple screen.
   */
  private readonly request = computed(() =>
    this.settings.terminalPosLayoutModeIsRestaurant && !this.isSimple() ? this.open() : null,
  );
  protected readonly requestedPayment = computed(() => {
    const sale = this.request();
    return sale ? requestedPayment(sale) : [];
  });
  protected readonly requestedCustomer = computed(() => {
    const sale = this.request();
    if (!sale) return [];
    return requestedCustomer(sale, {
      customer: this.settings.getCustomer(sale.digital_table_consult_customer_id),
      canAdd: this.permissions.hasPermissionNewCustomer(),
    });
  });

  /**
   * Stays true while a payment is being stored, so the operator may touch the key early; the desk
   * then closes the sale when its turn comes.
   */
  protected readonly canFinalize = computed(() => canFinalize(this.open()) && !this.isBusy());
  private readonly mayPrint = computed(
    () => !this.open().is_reservation && !this.open().is_internal_consumption,
  );
  /**
   * Where paper is required, only the printing key remains. A reservation or internal consumption
   * has only the key without paper, whatever that setting says, so there is at least one key in
   * either case.
   */
  protected readonly keys = computed(() => ({
    close: !(this.mayPrint() && this.settings.requirePrintOnFinalize),
    print: this.mayPrint(),
  }));

  /** The parts in which a table is paid. */
  private readonly partials = signal<readonly PosSale[]>([]);
  /**
   * The guid identifies the part when it is touched; the number is only for reading.
   */
  protected readonly segments = computed(() =>
    this.partials().map(({ guid, partial_number }) => ({
      value: guid,
      text: `Pagamento ${partial_number}`,
    })),
  );

  /**
   * Required inputs can't be read in the constructor, so the desk is opened here. The parts are
   * loaded beside it and don't hold up the payment.
   */
  ngOnInit(): void {
    void this.desk.open(this.sale()).then((outcome) => this.outcome.emit(outcome));
    if (this.isWeb && this.sale().is_partial) void this.loadPartials();
  }

  /**
   * If they can't be read the list stays empty: there are no parts to switch between, but the sale
   * that was given can still be paid.
   */
  private async loadPartials(): Promise<void> {
    this.partials.set(await this.storage.getPartialPosSalesByNumber(this.sale().number).catch(() => []));
  }

  /**
   * A touch on the part that is already open does nothing. Opening it again would make the desk
   * start over and remove its payments, unless a device has taken one of them.
   */
  protected touchSegment(guid: unknown): void {
    const partial = this.partials().find((sale) => sale.guid === guid);
    if (partial && partial.guid !== this.open().guid) void this.desk.changeTo(partial);
  }

  /**
   * The desk ignores this while money or a document is on its way, so the screen may stay open
   * after a touch.
   */
  protected cancel(): void {
    this.desk.leave();
  }

  /**
   * Splitting has to be tested first, since its id is no number. A method that already has a
   * payment opens the amount received for editing; another one is added for what is still due.
   */
  protected touchMethod(id: ListItemId): void {
    if (id === SPLIT_TABLE) this.desk.leave({ is: 'tables' });
    else if (this.methods().find((item) => item.id === id)?.active) void this.desk.editPayment(Number(id));
    else void this.desk.addPayment(Number(id));
  }

  protected removeMethod(id: ListItemId): void {
    void this.desk.removePayment(Number(id));
  }

  /**
   * Only the method goes on: the desk looks up the payment in its current sale and asks for
   * confirmation before the device gives anything back.
   */
  protected payBack({ payment_method }: SalePayment): void {
    void this.desk.payBack(payment_method);
  }

  /**
   * The chosen term is skipped, as storing it again would change nothing. The ids are compared as
   * numbers, because a row's id may be a text.
   */
  protected touchTerm(id: ListItemId): void {
    if (Number(id) !== Number(this.open().payment_term)) void this.desk.setPaymentTerm(Number(id));
  }

  protected removeTerm(): void {
    void this.desk.setPaymentTerm(null);
  }

  protected touchSection(id: string | number): void {
    void this.sections.run(String(id));
  }

  protected touchSide(id: string | number): void {
    void this.sections.runSide(String(id));
  }

  /**
   * Returns nothing about success. A finished sale is reported through the promise from ngOnInit;
   * after a cancelled attempt the desk may simply take touches again.
   */
  protected finalize(print: boolean): void {
    void this.desk.finalize(print);
  }
}
