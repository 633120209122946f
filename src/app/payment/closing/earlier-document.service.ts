import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { isCancelled } from '../../core/cancelled';
import { SaleDocumentKind } from '../../core/enums';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { ConsultRow } from '../../core/records/consult-row.model';
import type { NewDocument } from '../../core/records/document.model';
import type { PosSale, SentSale } from '../../core/records/sale.model';
import type { SalePayload } from '../../core/records/sale-payload.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { findByField } from '../../core/utils/values.rules';
import { getSaleData } from '../../sale/document/payload.rules';
import { LibraryService } from '../../sale/library/library.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { RememberedSales } from '../../sale/store/remembered-sales';
import { saleKeys } from '../../sale/store/sale-keys';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import type { EarlierAttempt } from './earlier-attempt.rules';
import {
  datedAt,
  hasLinesOf,
  isBefore,
  isListed,
  leftAtWork,
  looksLike,
  mayBeMadeOffline,
  type Sending,
  sendingAt,
  since,
} from './earlier-document.rules';
import { type DocumentQuestion, looksLikeDocument, mayHaveDocument } from './failure-texts.rules';

/** More than the guests of a table who pay one after another. */
const KEPT_WITH_SALE = 50;
const MANNER = { quiet: 'asked-again', within: 10_000 } as const;

/** A document that looks like that of a sale. */
interface Found {
  name: string;
  document: Partial<NewDocument>;
}

/**
 * Does this sale have its document? The cloud service makes a second one of a sale that it is sent twice. So whoever has
 * a sale paid, or sends it, asks here first; only one that was sent before, and got no answer, costs a request.
 */
@Injectable({ providedIn: 'root' })
export class EarlierDocumentService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly permissions = inject(PermissionsService);
  private readonly renders = inject(RendersService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly settings = inject(Settings);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);

  /**
   * Null when it has none, and can be paid and sent as it stands now. Where a document looks like its own, or nobody can
   * look, the operator says so; until he has, this rejects with `Cancelled`.
   */
  async find(sale: PosSale): Promise<EarlierAttempt | null> {
    const sent = await this.sentSales.of(sale);
    if (!sent) return null;
    const { sent_at: _, issued_before: __, issued, wants_paper: wantsPaper = false, ...earlier } = sent;
    if (issued || sent.offline_guid) return { sale: earlier, document: issued, wantsPaper };
    const document = await this.search(sent);
    if (document) {
      const known = { ...sent, issued: document };
      await this.storage.changeWithoutTotals(sale, (newest) => ({ ...newest, sent: known }));
      return { sale: earlier, document, wantsPaper };
    }
    await this.sentSales.forget(sale);
    return null;
  }

  /**
   * The same for a bill to look at, whose answer has just been lost: `sentAt`, as an ISO text. Without an `id`, only the
   * operator has seen it.
   */
  async findBill(bill: PosSale, sentAt: string): Promise<Partial<NewDocument> | null> {
    return this.search({ ...bill, sent_at: sentAt, issued_before: await this.issuedLately() });
  }

  /** Call it before a sale is sent: whichever till goes on with it then knows, and where to look. */
  async rememberSent(sale: PosSale, wants_paper = false): Promise<void> {
    const issued_before = await this.issuedLately();
    const sent: SentSale = { ...sale, offline_guid: undefined, issued_before, wants_paper };
    await this.sentSales.remember(sent);
  }

  /** The document of a sale of this till, by its id or "$" and its key: it is no other sale's. */
  remember(document: string): Promise<void> {
    return this.issued.add(document);
  }

  private async search(sent: SentSale): Promise<Partial<NewDocument> | null> {
    const found = await this.loaders.showWhile(
      'A Procurar o Documento desta Venda...<br>Por Favor Aguarde.',
      () => this.lookTwice(sent),
      { noDismiss: true },
    );
    if (!found) {
      const isOnline = await this.network.checkNetworkStatus(true);
      return (await this.isIts(mayHaveDocument(sent, isOnline))) ? {} : null;
    }
    // One by one: its paper and its entrance tickets are those of one of them.
    for (const { name, document } of found)
      if (await this.isIts(looksLikeDocument(sent, name))) return document;
    return null;
  }

  /** Rejects with `Cancelled` while the operator doesn't know. */
  private async isIts({ title, text, ways }: DocumentQuestion): Promise<boolean> {
    return (await this.loaders.offerWaysOut(title, text, ways, 'Vou Verificar')) === 'issued';
  }

  /** Undefined when that can't be done. */
  private async lookTwice(sent: SentSale): Promise<Found[] | undefined> {
    const payload = getSaleData(sent, { finalize: true }, this.saleSettings.current(), this.library);
    // Whoever may not see the list would be refused, and with him the whole till.
    if (isListed(payload) && sent.sent_at && this.permissions.hasPermissionSales()) {
      const sending = sendingAt(sent.sent_at, this.settings.companyZone);
      const look = () => this.look(payload, sending, sent.issued_before);
      try {
        const mayStillCome = leftAtWork(sent.sent_at, Date.now()) > 0;
        const found = await look();
        if (found.length || !mayStillCome) return found;
        await delay(leftAtWork(sent.sent_at, Date.now()));
        return await look();
      } catch (error) {
        if (isCancelled(error)) throw error;
      }
    }
    // Where nobody can send it either, nothing has to be decided now.
    const isMadeHere = this.settings.locationPosMultiStationOffline && mayBeMadeOffline(payload);
    if (!isMadeHere) await this.network.requireNetwork();
    // The operator, who is asked next, would not find it yet either.
    await delay(leftAtWork(sent.sent_at, Date.now()));
    return undefined;
  }

  private async look(sent: SalePayload, sending: Sending, before: readonly string[] = []): Promise<Found[]> {
    // Other guests of its table may have paid for just the same, at whichever till, or have been shown the same bill.
    const issued = [...(await this.issued.guids()), ...before, ...(sent.table_consults ?? []).map(String)];
    const isOthers = ({ id, doc_key }: ConsultRow) =>
      issued.includes(String(id)) || issued.includes(`$${doc_key}`);
    const alike = (await this.listedAround(sending, before.findLast(isOfCloud))).filter(
      (row) => !isOthers(row) && looksLike(row, this.totalOf(row), sent),
    );
    const found = await Promise.all(alike.map((row) => this.read(row, sent)));
    return found.filter((one) => one !== null);
  }

  private async listedAround(sending: Sending, last?: string): Promise<ConsultRow[]> {
    const rows: ConsultRow[] = [];
    for (let isEnd = false; !isEnd;) {
      const { results } = await this.apiRoutes.getLastSales(rows.length, MANNER);
      rows.push(...results);
      isEnd = !results.length || results.some((row) => isBefore(datedAt(row), sending.earliest));
    }
    const { earliest, latest } = since(findByField(rows, 'id', last) ?? undefined, sending);
    return rows.filter((row) => !isBefore(datedAt(row), earliest) && !isBefore(latest, datedAt(row)));
  }

  private totalOf({ total_amount_raw: raw, total_amount_currency: text }: ConsultRow): number {
    return Number(raw || this.renders.readAmount(text ?? ''));
  }

  /** Null when it has other lines. */
  private async read(row: ConsultRow, sent: SalePayload): Promise<Found | null> {
    const { id, document_name = '', doc_key = '', document_time_tz: time, total_amount_currency } = row;
    const kind = SaleDocumentKind.pos;
    const { document, details } = await this.apiRoutes.getDocument(kind, id, true, false, MANNER);
    const isKnown = (code: string) => this.library.getProductLibrary(code) !== null;
    if (!hasLinesOf(details, sent, isKnown)) return null;
    return {
      name: `${document_name} ${doc_key} (${time?.slice(0, 5) ?? '--'})`,
      document: {
        id,
        total_amount_currency: this.totalOf(row),
        _total_amount_currency: total_amount_currency,
        tickets: document?.tickets,
        instance: { document_key: doc_key },
      },
    };
  }

  private async issuedLately(): Promise<readonly string[]> {
    return (await this.issued.guids()).slice(-KEPT_WITH_SALE);
  }

  private get issued(): RememberedSales {
    return new RememberedSales(saleKeys.issuedDocuments(this.settings));
  }
}

/** The others, by "$" and their keys, are dated by the clock of a station. */
const isOfCloud = (document: string): boolean => !document.startsWith('$');
