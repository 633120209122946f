/*
 * Issues a bill for a sale that goes on, either on paper or for the customer to read on the
 * device. Checks come first, then the choice between offline and online, then the operator's
 * consent; only after that is the bill made and noted in the sale. Because a bill can exist
 * although its answer or the storing failed, lost answers are looked up and a failed save is tried
 * once more on the newest sale. The digital bill is issued here with a request id, and
 * openDigitalTableConsult then shows it to the customer.
 */
import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { isUnanswered } from '../../core/http/failure.rules';
import { injectLater, later } from '../../core/later';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { generateGuid } from '../../core/utils';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { fetchOfflineSales } from '../../offline/fetch-offline-sales';
import type { SaleOfflineService } from '../../offline/sale-offline.service';
import { EarlierDocumentService } from '../../payment/closing/earlier-document.service';
import { LibraryService } from '../../sale/library/library.service';
import { billPrinter } from '../../sale/printing/print-options.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleService } from '../../sale/sale.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { getSaleBillingName } from '../../sale/store/sale-names.rules';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import {
  billOf,
  NO_DIGITAL_CONSULT,
  type TableConsult,
  tableConsult,
  withTableConsult,
} from './table-consults.rules';

/**
 * Starts with a line break because it is appended to the text of a refusal.
 */
const CONTACT = '<br>Para mais informação por favor contacte a gerência e tente novamente.';

/** Nobody knows whether there is a bill, or which it is. */
const MAY_EXIST = {
  title: 'A Consulta de Mesa Pode Já Existir!',
  text: 'A consulta foi pedida, mas a resposta perdeu-se. Por favor procure-a em Funções -> Vendas antes de emitir outra: a factura só vai referir a nova.',
};

const WITHOUT_PAPER = {
  title: 'Consulta de Mesa Sem Papel!',
  text: 'A consulta foi emitida, mas a resposta perdeu-se, e com ela o papel. Se o cliente precisar dele, emita outra consulta: a factura vai referir as duas.',
};

const fetchBillRequest = later(() =>
  import('./digital-table-consult-pos.page').then((file) => file.DigitalTableConsultPosPage),
);

interface Printing {
  /** A bill that the customer reads on the device needs no paper. */
  print: boolean;
  options: PrintOptions;
}

/** Prints the bill of a sale that stays open, for the customer to check before he pays. */
@Injectable({ providedIn: 'root' })
export class SaleTableConsultsService {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly analytics = inject(AnalyticsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly dialogs = inject(Dialogs);
  private readonly earlier = inject(EarlierDocumentService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly nav = inject(NavService);
  private readonly network = inject(NetworkService);
  private readonly offlineSales = injectLater(fetchOfflineSales);
  private readonly permissions = inject(PermissionsService);
  private readonly prints = inject(SalePrintsService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);

  /** Rejects with `Cancelled` when there is no bill, or the sale doesn't know of it; the operator has read why. */
  async confirmEmitTableConsult(
    open: PosSale,
    { skipConfirm = false, digital = false } = {},
  ): Promise<PosSale> {
    // Comes before withSalesman, which may already store a change: a refused bill leaves the sale
    // untouched.
    await this.check(open);
    if (digital) await this.checkPin();
    // From here on this version counts. It may be newer than the one passed in, and record
    // compares its time of change with the stored one.
    const sale = await this.withSalesman(open);
    // Every attempt gets a bill with a new guid of its own.
    const bill = billOf(sale, generateGuid(), this.saleSettings.current());
    const offline = await this.offlineSales();
    // Bills that wait keep a table from being closed, not from being shown another one.
    const isOffline = await offline.takesOver({ ...bill, table_consults: [] });
    // The network matters only when the offline side doesn't take the bill. Nothing has been sent
    // yet, so ending here leaves no bill behind.
    if (!isOffline && !(await this.network.checkNetworkStatus())) throw new Cancelled();
    const isWanted =
      skipConfirm ||
      (await this.loaders.confirmActionAlert(
        'Confirma Emitir Consulta de Mesa?',
        digital
          ? 'Ao confirmar, irá iniciar um pedido de consulta de mesa digital, solicitar confirmação dos items e dados fiscais do cliente para emissão de factura.'
          : 'Ao confirmar, será emitida e impressa uma consulta de mesa em talão associada a esta conta.',
        { confirmText: 'Sim, Emitir' },
      ));
    if (!isWanted) throw new Cancelled();
    const options = this.prints.getPrintData();
    return this.loaders.showWhile(
      'A Emitir Consulta de Mesa...<br>Por Favor Aguarde.',
      async () => {
        const consult = isOffline
          ? await this.emitOffline(offline, bill, { print: !digital, options })
          : await this.emit(bill, { print: !digital, options });
        this.analytics.sendViewAnalytics('pos/sale/consult/');
        // Comes after the bill exists. If this rejects, the bill is there all the same, which is
        // why record tries so hard to get it into the sale.
        return this.record(sale, consult, digital);
      },
      { noDismiss: true },
    );
  }

  /** Shows the customer his bill on this device; ends when that screen closes. */
  async openDigitalTableConsult(sale: PosSale): Promise<void> {
    // The handler may name dialog before it is assigned, since it runs only when the customer's
    // screen emits leave. The backdrop doesn't close the screen, so the way out is through its
    // PIN.
    const dialog = this.dialogs.open(fetchBillRequest(), {
      label: 'Consulta de Mesa',
      cssClass: 'modal-fullscreen',
      backdropDismiss: false,
      protected: true,
      inputs: { sale },
      on: { leave: () => void dialog.close() },
    });
    // The lock for salesmen must not come up over a customer.
    this.nav.isCustomerBusy.set(true);
    // The flag is cleared also when the dialog ends with an error; otherwise the lock for salesmen
    // would stay off.
    await dialog.closed.finally(() => this.nav.isCustomerBusy.set(false));
  }

  /** The operator reads why he has to wait; the sale stays as it is. */
  async errorHasPendingDigitalConsult(sale: PosSale): Promise<void> {
    const name = getSaleBillingName(sale, this.settings);
    await this.loaders.showAlert(
      html`A ${name} está a Pedir Conta!`,
      html`A ${name} está a pedir conta e aguarda confirmação do cliente.<br />Apenas poderá continuar quando
        esta operação terminar.<br /><br />Terminal: ${sale.digital_table_consult_by_terminal_name}`,
      { confirmText: 'Ok, Compreendi' },
    );
  }

  /** Takes the bill on a waiter's device back, with all that he has answered. */
  resetDigitalTableConsult(sale: PosSale): Promise<PosSale> {
    // Works on the newest stored sale, so orders added meanwhile survive. A customer's screen that
    // is still open gets null for its next answer and shows that the request is over.
    return this.saleService.changePosSale(
      sale,
      (newest) => ({ ...newest, ...NO_DIGITAL_CONSULT }),
      SaleAction.reset_digital_table_consult,
    );
  }

  /**
   * Each refusal is returned because it rejects, which also ends confirmEmitTableConsult. The
   * order decides which message is read: no lines, then the total, then the right.
   */
  private async check({ details, total_amount }: PosSale): Promise<void> {
    if (!details.length)
      return this.loaders.refuse(
        'Sem Linhas no Documento!',
        'Para emitir consulta de mesa deve lançar pelo menos um item na mesa.',
      );
    // Written as a negation so that a total that is missing or not a number is refused as well; a
    // test for <= 0 would let those pass.
    if (!(total_amount > 0))
      return this.loaders.refuse(
        'Não é possível Emitir Consulta de Mesa!',
        'Para emitir consulta de mesa, deve inserir pelo menos uma linha e o total deve ser maior que 0.',
      );
    if (!this.permissions.hasPermissionPosAllowEmitSubtotal())
      return this.loaders.refuse(
        'Não Pode Emitir Sub-Totais!',
        `O seu nível de acesso não permite imprimir Sub-Totais.${CONTACT}`,
      );
  }

  /** Without one, nobody could take the device back from the customer. */
  private async checkPin(): Promise<void> {
    if (this.settings.terminalPosLayoutAccountsPin) return;
    await this.loaders.refuse(
      'Falta o PIN para Pedir Conta!',
      'O cliente fica com este terminal até um colaborador inserir o PIN. Por favor defina primeiro um PIN nas configurações do terminal.',
    );
  }

  /** The bill exists: a sale that somebody has changed meanwhile must know of it too. */
  private async record(sale: PosSale, consult: TableConsult, digital: boolean): Promise<PosSale> {
    const { terminalId, terminal } = this.settings;
    // Adds the bill to the newest stored lines and consults instead of to the copy at hand. For a
    // paper bill digital is false, and spreading false adds nothing, so no request is opened.
    const save = (open: PosSale) =>
      this.saleService.changePosSale(
        open,
        (newest) => ({
          ...withTableConsult(newest, consult),
          ...(digital && {
            digital_table_consult_id: consult.consult,
            digital_table_consult_by_terminal_id: terminalId,
            digital_table_consult_by_terminal_name: terminal,
          }),
        }),
        digital ? SaleAction.emit_digital_table_consult : SaleAction.emit_table_consult,
      );
    // Tries again once at most: the second save is outside this handler's reach, so its error goes
    // to the caller.
    return save(sale).catch(async (error: unknown) => {
      // When the stored sale can't be read, the first error is the one to report, not this one.
      const stored = await this.storage.getPosSale(sale).catch(() => null);
      // Trying again makes sense only if somebody else's change was in the way. The same time of
      // change means that the save failed for another reason, and a sale locked elsewhere must not
      // be written.
      if (!stored || stored.updated === sale.updated || !this.locks.canAcquirePosSale(stored)) throw error;
      return save(stored);
    });
  }

  /**
   * Gives the sale back as it is when it has a salesman or the settings don't ask for one.
   * Otherwise the active salesman is stored in it first, so that the bill made from it carries
   * him.
   */
  private async withSalesman(sale: PosSale): Promise<PosSale> {
    if (sale.salesman || !this.settings.posUseSalesmanAuthentication) return sale;
    const { activeSalesmanId: salesman, activeSalesman: _salesman } = this.activeSalesman;
    if (salesman)
      return this.saleService.changePosSale(
        sale,
        (newest) => ({ ...newest, salesman, _salesman }),
        SaleAction.set_active_salesman,
      );
    // Not awaited: the salesman screen opens while the refusal is shown. Once someone is active,
    // the bill has to be asked for again.
    void this.activeSalesman.openScreenSaverPos(true);
    return this.loaders.refuse(
      'Não Pode Emitir Sub-Totais sem Vendedor!',
      `Para emitir sub-totais deve associar sempre um vendedor à mesa.${CONTACT}`,
    );
  }

  private async emitOffline(
    offline: SaleOfflineService,
    bill: PosSale,
    { print, options }: Printing,
  ): Promise<TableConsult> {
    try {
      // The offline bill is printed as a single copy. The options themselves stay as they are,
      // because the way online below still needs the full number of copies.
      const once = { ...options, print_copies: 1 };
      const { doc_key } = await offline.generateOfflineSale(bill, { print, options: once });
      // There is no id from the server yet, so the key of the offline document stands in, marked
      // with a dollar sign: key 12 becomes $12.
      return { consult: `$${doc_key}` };
    } catch (error) {
      // Waiting bills are left out of the question here for the same reason as before the
      // confirmation.
      const isOnline = await offline.isBetterSentOnline(error, { ...bill, table_consults: [] });
      return isOnline
        ? this.emit(bill, { print, options })
        : this.loaders.fail('Emitir Consulta de Mesa', error);
    }
  }

  /**
   * Sends the bill and gives back what the sale has to remember of it. A clear failure rejects; a
   * lost answer is left to find, because sending again could make a second bill.
   */
  private async emit(bill: PosSale, { print, options }: Printing): Promise<TableConsult> {
    const payload = tableConsult(bill, options, this.saleSettings.current(), this.library);
    // Taken before sending, so that a bill made during the call can't be older than this when find
    // searches for it.
    const sentAt = new Date().toISOString();
    let document: NewDocument;
    try {
      document = await this.apiRoutes.newSale(payload);
    } catch (error) {
      if (isUnanswered(error)) return this.find(bill, { sentAt, print, error });
      return this.loaders.fail('Emitir Consulta de Mesa', error);
    }
    // An answer without an id is treated as a failure, since the sale would have nothing to refer
    // to.
    if (!document.id) return this.loaders.fail('Emitir Consulta de Mesa', '');
    // Also when the sale can't be stored: the customer waits for the paper.
    if (print) this.print(bill, document, options);
    return { consult: document.id, docKey: document.instance?.document_key };
  }

  /** Its answer was lost. The invoice has to name every bill that was made, also one that nobody has on paper. */
  private async find(
    bill: PosSale,
    { sentAt, print, error }: { sentAt: string; print: boolean; error: unknown },
  ): Promise<TableConsult> {
    // There are three outcomes. A failed search becomes an empty object, which passes the next
    // check but has no id: nobody can tell. No result at all means that there is no bill. A result
    // with an id is the lost bill.
    const found = await this.earlier.findBill(bill, sentAt).catch((): Partial<NewDocument> => ({}));
    // The error shown is the one from sending, as the search itself went well.
    if (!found) return this.loaders.fail('Emitir Consulta de Mesa', error);
    if (!found.id) return this.loaders.refuse(MAY_EXIST.title, MAY_EXIST.text);
    // Not awaited, so the bill is noted in the sale while the operator still reads the warning. A
    // digital bill needs none, for it had no paper to lose.
    if (print) void this.loaders.showAlert(WITHOUT_PAPER.title, WITHOUT_PAPER.text, { color: 'warning' });
    return { consult: found.id, docKey: found.instance?.document_key };
  }

  /** Nobody waits for it, and it says itself when it fails. */
  private print(sale: PosSale, consult: NewDocument, { print_mode }: PrintOptions): void {
    // The printer comes from the sale itself. The drawer option stands after the spread so that it
    // wins: nothing is paid yet, and the drawer stays shut.
    this.prints
      .onSendPrintSale(print_mode, consult, { ...billPrinter(sale), noCashDrawer: true })
      .catch((error: unknown) => this.loaders.handleLoadingMessageError('Imprimir Consulta de Mesa', error));
  }
}
