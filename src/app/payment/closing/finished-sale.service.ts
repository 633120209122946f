import { inject, Injectable, signal } from '@angular/core';
import { KeyRouter } from '../../core/keys/key-router.service';
import { type DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { getSaleTitle } from '../../sale/store/sale-names.rules';
import { PaymentTermsService } from '../payment-terms.service';
import { DocumentCopiesService } from './document-copies.service';
import { progressTitle } from './failure-texts.rules';
import { finishedRows, finishedTitle, nextSaleRows } from './finished-sale.rules';
import { type FinishedSale, FinishedViewComponent } from './finished-view.component';

/** Who hasn't touched it by then has gone on to the next customer. */
const SHOWN_FOR = 15_000;

/** The one dialog that stands from the moment a sale is sent until its change has been handed over. */
export interface ClosingView {
  /** The sale is on its way. */
  progress(sale: PosSale): void;
  /** There is no document so far. */
  leave(): Promise<void>;
  /** There will be none, and the operator reads why: then he reads what he has to scan again. */
  refuseCodes(): void;
  /** Settles when the operator has gone on; gives the codes that he has scanned since the sale was sent. */
  finish(sale: PosSale): Promise<readonly string[]>;
}

@Injectable({ providedIn: 'root' })
export class FinishedSaleService {
  private readonly actions = inject(SaleActionsService);
  private readonly settings = inject(Settings);
  private readonly copies = inject(DocumentCopiesService);
  private readonly dialogs = inject(Dialogs);
  private readonly keys = inject(KeyRouter);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  private readonly terms = inject(PaymentTermsService);

  begin(opened: PosSale, isPrinting: boolean): ClosingView {
    let view = signal(this.viewOf(opened, true, isPrinting));
    let dialog: DialogHandle | undefined;
    let hideWait: (() => void) | undefined;
    let wish: (() => Promise<void>) | undefined;
    /** What the next customer has brought. */
    let codes: readonly string[] = [];
    const keep = (code: string) => void (codes = [...codes, code]);
    /** While the dialog stands, the sale becomes a document. */
    let shownSale = opened;
    const leaveFor = (action?: () => Promise<void>) => {
      wish = action;
      void dialog?.close();
    };
    const draw = (isClosing: boolean) => {
      const shown = this.viewOf(shownSale, isClosing, isPrinting);
      view.set({ ...shown, rows: [...shown.rows, ...nextSaleRows(shownSale, codes.length)] });
    };
    const show = (sale: PosSale, isClosing: boolean) => {
      shownSale = sale;
      draw(isClosing);
      dialog ??= this.dialogs.open(FinishedViewComponent, {
        label: getSaleTitle(sale),
        cssClass: 'modal-small',
        backdropDismiss: false,
        inputs: { view },
        on: {
          dismiss: () => leaveFor(),
          scan: (code) => {
            keep(code);
            // The change is read first.
            if (view().isClosing) draw(true);
            else leaveFor();
          },
          print: () => leaveFor(() => this.copies.print(shownSale)),
          email: () => leaveFor(() => this.copies.email(shownSale)),
        },
      });
      return dialog;
    };
    return {
      progress: (sale) => {
        if (this.platform.isWeb) show(sale, true);
        else if (!hideWait) {
          const text = `${progressTitle(getSaleTitle(sale), isPrinting)}<br>Por Favor Aguarde.`;
          const wait = this.loaders.presentLoadingMessage(text, true, true);
          // The page behind would sell them into a sale that is already paid.
          const letCodesPass = this.keys.add({ host: document.body, scan: keep });
          hideWait = () => {
            wait.hide();
            letCodesPass();
          };
        }
      },
      leave: async () => {
        hideWait?.();
        hideWait = undefined;
        // The next attempt may begin before this one has faded out: it needs a dialog and texts of its own.
        const left = dialog;
        dialog = undefined;
        view = signal(view());
        await left?.close();
      },
      // The sale behind is still that of the customer before: they are scanned again when it has gone.
      refuseCodes: () => {
        if (codes.length) this.keys.refuseKept(...codes);
      },
      finish: async (sale) => {
        hideWait?.();
        const shown = show(sale, false);
        const timer = setTimeout(() => void shown.close(), SHOWN_FOR);
        await shown.closed;
        clearTimeout(timer);
        await wish?.();
        return codes;
      },
    };
  }

  private viewOf(sale: PosSale, isClosing: boolean, isPrinting: boolean): FinishedSale {
    const isDocument = !sale.is_reservation && !sale.is_internal_consumption;
    return {
      isClosing,
      title: isClosing ? progressTitle(getSaleTitle(sale), isPrinting) : finishedTitle(sale),
      ...finishedRows(sale, {
        posUseTips: this.settings.posUseTips,
        change: this.actions.calculateAmountChangeWithoutTip(sale),
        dueDate: this.terms.getPaymentDueDate(sale),
      }),
      canReprint:
        isDocument &&
        Boolean(sale.id || sale.doc_key) &&
        this.permissions.hasPermissionAllowReprintDocuments(),
      canEmail: isDocument && Boolean(sale.id),
    };
  }
}
