import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { ActionButton } from '../../components/actions/action-button';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import type { ScrollContent } from '../../components/chrome/scrolling';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { isCancelled } from '../../core/cancelled';
import { ConsultDocsType } from '../../core/enums';
import { escapeHtml } from '../../core/formats/markup.rules';
import { dropRestOfDoubleTap } from '../../core/overlays/double-tap';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { DOCUMENT_LISTS } from '../lists/document-lists';
import { cardTicket } from './card-ticket';
import { cloudDocument } from './cloud-document';
import type { DocumentSource, ShownDocument } from './document-source';
import { offlineDocument } from './offline-document';

const PAPER =
  '<style>body { margin: 16px; font: 16px/1.5 sans-serif; color: #000 } pre { font-size: 14px }</style>';
/** These leave the document as it is: it isn't read anew. */
const PAPERS_ONLY = /^(print|email)-/;
/** Printed at a touch, while all else asks first how. */
const SLIPS = /^print-(accessory|stub)-ticket$/;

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
  /** "$" and the key, for a document that a terminal made without the cloud service. */
  readonly id = input.required<number | string>();
  readonly originClick = output<number>();
  /** The document may be another one now. */
  readonly changed = output();
  readonly dismiss = output();

  private readonly injector = inject(Injector);
  private readonly life = inject(DestroyRef);
  private readonly loaders = inject(LoadersService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly selectors = inject(SelectorsService);
  /** Without room for the keys beside the document, one key in the header opens a menu of them. */
  protected readonly isNarrow = inject(Settings).terminalPosUseLayoutTabs;

  private source!: DocumentSource;
  protected readonly content = signal<ScrollContent | null>(null);
  protected readonly shown = signal<ShownDocument | null>(null);
  protected readonly hasFailed = signal(false);
  /** The same page read again leaves the frame as it is. */
  private readonly markup = computed(() => PAPER + (this.shown()?.page ?? ''));
  // The frame lets nothing run that the markup may hold.
  protected readonly page = computed(() => this.sanitizer.bypassSecurityTrustHtml(this.markup()));
  protected readonly header = computed(() => {
    const { name = '', key = '' } = this.shown() ?? {};
    return {
      title: this.isNarrow || !name ? key : `${name}: ${key}`,
      useDismiss: true,
      button: this.isNarrow
        ? { icon: 'ellipsis-vertical-outline', text: '' }
        : { icon: 'refresh-outline', text: '' },
    };
  });

  ngOnInit(): void {
    const [type, id] = [this.type(), this.id()];
    this.source = runInInjectionContext(this.injector, () =>
      String(id).startsWith('$')
        ? offlineDocument(String(id).slice(1))
        : type === ConsultDocsType.tpa_tickets
          ? cardTicket(Number(id))
          : cloudDocument(type, Number(id)),
    );
    void this.refresh();
  }

  private async load(): Promise<void> {
    const { word } = DOCUMENT_LISTS[this.type()];
    const wait = this.loaders.presentLoadingMessage(word);
    try {
      const shown = await this.source.load();
      const before = this.markup();
      this.shown.set(shown);
      this.hasFailed.set(false);
      // The frame is about to hold another page: nobody may follow the one that goes.
      if (this.markup() !== before) this.content.set(null);
    } catch (error) {
      if (isCancelled(error)) return this.dismiss.emit();
      // Nobody acts on a document of which he can't know how it stands.
      this.shown.set(null);
      this.hasFailed.set(true);
      this.loaders.handleLoadingMessageError(`Carregar ${word}`, error);
    } finally {
      wait.hide();
    }
  }

  /** One thing at a time, until the document is read anew: a second touch would do it twice. */
  protected readonly isActing = signal(false);

  private async alone(work: () => Promise<void>): Promise<void> {
    if (this.isActing()) return;
    this.isActing.set(true);
    try {
      await work();
    } finally {
      this.isActing.set(false);
    }
  }

  protected refresh(): Promise<void> {
    return this.alone(() => this.load());
  }

  protected onHeaderClick(): Promise<void> {
    return this.isNarrow && this.shown() ? this.openDocActions() : this.refresh();
  }

  protected async onActionClick(id: string | number): Promise<void> {
    const action = String(id);
    if (PAPERS_ONLY.test(action)) return this.print(action);
    await this.alone(async () => {
      const origin = this.shown()?.originId;
      if (action === 'open-origin-document' && origin) return this.originClick.emit(origin);
      try {
        await this.source.run(action);
        if (this.source.isOneShot) return this.dismiss.emit();
      } catch (error) {
        this.loaders.handleLoadingMessageError('Concluir Operação', error);
        if (this.source.isOneShot) return;
      }
      // Some lead away from here.
      if (this.life.destroyed) return;
      // After a failure too: what got no answer may have been done, here or at another terminal.
      this.changed.emit();
      await this.load();
    });
  }

  /** Nothing is seen of them for a moment: whoever touches once more would get them twice. */
  private readonly slipsUnderWay = new Set<string>();

  /** Nobody waits for paper, here or where he has gone since. */
  private print(action: string): void {
    if (this.isActing() || this.slipsUnderWay.has(action)) return;
    dropRestOfDoubleTap();
    if (SLIPS.test(action)) this.slipsUnderWay.add(action);
    this.source
      .run(action)
      .catch((error: unknown) => this.loaders.handleLoadingMessageError('Concluir Operação', error))
      .finally(() => this.slipsUnderWay.delete(action));
    if (this.source.isOneShot) this.dismiss.emit();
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
      ...(this.shown()?.documentActions ?? []).map(item),
      { type: 'header', text: 'Acções de Impressão' },
      ...(this.shown()?.printActions ?? []).map(item),
    ]);
    await this.onActionClick(chosen);
  }
}
