import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { ActionButton } from '../../components/actions/action-button';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import type { ScrollContent } from '../../components/chrome/scrolling';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { isCancelled } from '../../core/cancelled';
import { ConsultDocsType, SaleDocumentKind } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { DocumentResponse } from '../../core/records/document.model';
import { Settings } from '../../core/session/settings';
import { DocumentOperationsService } from './document-operations.service';
import {
  documentActions,
  type DocumentActionId,
  documentWord,
  pageOf,
  printActions,
  stateOf,
} from './document-view.rules';

const PAPER = '<style>body { margin: 16px; font: 16px/1.5 sans-serif; color: #000 }</style>';
const GONE = 'Ocorreu um erro ao carregar o documento. Por favor verifique as ligações e tente novamente.';

/** A document as it is printed, with its state and all that may be done with it. */
@Component({
  selector: 'component-consult-doc-modal',
  imports: [FooterScrollerPosComponent, ListActionsComponent, PageHeaderComponent],
  templateUrl: './consult-doc-modal.component.html',
  styleUrl: './consult-doc-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsultDocModalComponent implements OnInit {
  readonly type = input(ConsultDocsType.sales);
  readonly id = input.required<number>();

  readonly originClick = output<number>();
  readonly dismiss = output();

  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly life = inject(DestroyRef);
  private readonly loaders = inject(LoadersService);
  private readonly operations = inject(DocumentOperationsService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly selectors = inject(SelectorsService);

  /** Without room for the keys beside the document, one key in the header opens a menu of them. */
  protected readonly isNarrow = inject(Settings).terminalPosUseLayoutTabs;
  protected readonly content = signal<ScrollContent | null>(null);

  private readonly reply = signal<DocumentResponse | null>(null);
  protected readonly document = computed(() => this.reply()?.document);
  protected readonly state = computed(() => {
    const document = this.document();
    return document && stateOf(document);
  });
  /** The same page read again leaves the frame as it is. */
  private readonly markup = computed(() => {
    const reply = this.reply();
    return reply ? PAPER + pageOf(reply) : '';
  });
  // The frame lets nothing run that the markup may hold.
  protected readonly page = computed(() => this.sanitizer.bypassSecurityTrustHtml(this.markup()));
  protected readonly header = computed(() => {
    const { document_name, document_key = '' } = this.document() ?? {};
    return {
      title: this.isNarrow || !document_name ? document_key : `${document_name}: ${document_key}`,
      useDismiss: true,
      button: this.isNarrow
        ? { icon: 'ellipsis-vertical-outline', text: '' }
        : { icon: 'refresh-outline', text: '' },
    };
  });

  private readonly rights = this.operations.rights;
  protected readonly documentActions = computed(() => {
    const document = this.document();
    return document ? documentActions(document, this.rights()) : [];
  });
  protected readonly printActions = computed(() => {
    const document = this.document();
    return document ? printActions(document, this.rights()) : [];
  });

  private readonly kind = computed(() =>
    this.type() === ConsultDocsType.receipts ? SaleDocumentKind.receipt : SaleDocumentKind.pos,
  );

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const action = `Carregar ${documentWord(this.type())}`;
    const wait = this.loaders.presentLoadingMessage(documentWord(this.type()));
    try {
      const reply = await this.apiRoutes.getDocument(this.kind(), this.id(), true);
      if (reply.has_document && reply.document?.id) this.show(reply);
      else this.loaders.handleLoadingMessageError(action, GONE);
    } catch (error) {
      this.loaders.handleLoadingMessageError(action, error);
    } finally {
      wait.hide();
    }
  }

  private show(reply: DocumentResponse): void {
    const before = this.markup();
    this.reply.set(reply);
    // The frame is about to hold another page: nobody may follow the one that goes.
    if (this.markup() !== before) this.content.set(null);
  }

  protected onHeaderClick(): Promise<void> {
    return this.isNarrow ? this.openDocActions() : this.load();
  }

  /** A double press opens one form, not two over each other. */
  private isActing = false;

  protected async onActionClick(id: string | number): Promise<void> {
    const [action, header] = [id as DocumentActionId, this.document()];
    if (!header || this.isActing) return;
    if (action === 'open-origin-document') return this.originClick.emit(header.origin_document_header_id!);
    const shown = {
      id: this.id(),
      kind: this.kind(),
      header,
      lines: this.reply()?.details ?? [],
      word: documentWord(this.type()),
    };
    this.isActing = true;
    try {
      await this.operations.run(action, shown);
    } catch (error) {
      if (isCancelled(error)) return;
      throw error;
    } finally {
      this.isActing = false;
    }
    // Some lead away from here.
    if (!this.life.destroyed) await this.load();
  }

  /** The frame is a page of its own: the keys below scroll that. */
  protected follow({ contentDocument }: HTMLIFrameElement): void {
    const scroller = contentDocument?.scrollingElement as HTMLElement | null | undefined;
    this.content.set(scroller ? { getScrollElement: async () => scroller } : null);
  }

  private async openDocActions(): Promise<void> {
    const item = ({ id, text, icon, iconColor }: ActionButton) => ({
      id: String(id),
      text: escapeHtml(text),
      icon,
      iconColor,
    });
    const chosen = await this.selectors.openSelectItemModal([
      { type: 'header', text: 'Acções do Documento' },
      ...this.documentActions().map(item),
      { type: 'header', text: 'Acções de Impressão' },
      ...this.printActions().map(item),
    ]);
    await this.onActionClick(chosen);
  }
}
