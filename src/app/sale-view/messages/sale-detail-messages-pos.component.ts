/*
 * Edits the kitchen notes of one sale line on a working copy. The definitions of the line's
 * product give the groups, and the selected group gives the keys. Touches on keys, typed texts and
 * steps all replace the list in selectedMessages by way of the rules. Keys and rows are computed
 * from that list, so counts and texts follow a change without further calls.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { FooterScrollerPosComponent } from '../../components/chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { RendersService } from '../../core/formats/renders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PriceField } from '../../core/records/product.model';
import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import type { ExtraProductPrice } from '../../sale/kitchen/messages.rules';
import { OrderMessagesService } from '../../sale/kitchen/order-messages.service';
import { LibraryService } from '../../sale/library/library.service';
import {
  type Choice,
  choiceOf,
  choicesOf,
  choiceText,
  chosenTimes,
  entryText,
  type GroupId,
  groupsOf,
  inOrder,
  marked,
  stepped,
  withChoice,
  withText,
} from './message-choices.rules';

/**
 * The null productId is what says that there is no extra: priceText then gives no text, and the
 * key stays available inside a menu.
 */
const NO_EXTRA: ExtraProductPrice = { price: 0, custom: false, productId: null };

/** Notes to the kitchen on one line. The line itself changes only when the operator confirms. */
@Component({
  selector: 'component-sale-detail-messages-pos',
  imports: [FooterScrollerPosComponent, IconComponent, PageHeaderComponent],
  templateUrl: './sale-detail-messages-pos.component.html',
  styleUrl: './sale-detail-messages-pos.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleDetailMessagesPosComponent {
  readonly title = input('');
  readonly detail = input.required<SaleDetail>();
  readonly activePriceLine = input<PriceField | null>(null);
  readonly useFooter = input(true);

  readonly mainButtonClick = output<readonly DetailOrderMessage[]>();
  readonly dismiss = output();

  private readonly settings = inject(Settings);
  private readonly library = inject(LibraryService);
  private readonly orderMessages = inject(OrderMessagesService);
  private readonly platform = inject(PlatformService);
  private readonly renders = inject(RendersService);

  /**
   * This field and the next are read once, when the component is created; a device turned later
   * does not change them.
   */
  protected readonly isWeb = this.platform.isWeb;
  /** What is chosen stands beside the choices, or below them where there is no room. */
  protected readonly showSelected =
    !this.settings.terminalPosUseLayoutTabs || this.platform.isDeviceLandscape();

  /**
   * A product without a library entry or without messages gives an empty list, and with it no
   * groups and no keys.
   */
  private readonly definitions = computed(() =>
    inOrder(this.library.getProductLibrary(this.detail().code)?.messages ?? []),
  );
  private readonly isMenuChild = computed(() => Boolean(this.detail().is_menu_child));
  /**
   * Starts over from the line's own notes whenever another line or copy comes in, which drops
   * touches not yet confirmed. Entries are marked first because entryText and rows rely on the
   * separator flag.
   */
  protected readonly selectedMessages = linkedSignal<readonly DetailOrderMessage[]>(() =>
    (this.detail().order_messages ?? []).map(marked),
  );

  protected readonly groups = computed(() => groupsOf(this.definitions(), this.isMenuChild()));
  private readonly touchedGroup = signal<GroupId | undefined>(undefined);
  /**
   * Until a group is touched the first one counts. Without groups this is undefined, which
   * choicesOf answers with no keys.
   */
  protected readonly selectedGroup = computed(() => this.touchedGroup() ?? this.groups()[0]?.id);

  /**
   * Extras are looked up before the filter because it depends on them: inside a menu only keys
   * without an extra product remain.
   */
  protected readonly options = computed(() =>
    choicesOf(this.definitions(), this.selectedGroup())
      .map((choice) => ({ choice, extra: this.extraOf(choice) }))
      // What a menu's item costs is settled with the menu.
      .filter(({ extra }) => !this.isMenuChild() || extra.productId === null)
      .map(({ choice, extra }) => ({
        choice,
        text: choiceText(choice),
        times: chosenTimes(this.selectedMessages(), choice),
        price: this.priceText(extra, '/uni'),
      })),
  );
  /**
   * The index is the place in the full list, as step needs it, not the place among the rows: with
   * quantities 0 and 1, the only row has index 1.
   */
  protected readonly rows = computed(() =>
    this.selectedMessages().flatMap((entry, index) => {
      // It went with other units of the line.
      if (entry.quantity === 0) return [];
      // A typed text has no definition, so it is listed without a price or a mandatory mark.
      const choice = choiceOf(this.definitions(), entry);
      return {
        index,
        text: entryText(entry),
        isSeparator: entry.is_separator,
        isMandatory: choice?.kind === 'answer' && choice.message.is_mandatory && !this.isMenuChild(),
        price: choice && !this.isMenuChild() ? this.priceText(this.extraOf(choice), ' / Uni') : '',
      };
    }),
  );

  protected onGroupClick(id: GroupId): void {
    this.touchedGroup.set(id);
  }

  protected onOptionClick(choice: Choice): void {
    const grouped = this.settings.posGroupOrderMessages;
    this.selectedMessages.update((messages) =>
      withChoice(messages, choice, { extra: this.extraOf(choice), grouped }),
    );
  }

  /**
   * The list is read after the text has arrived, so steps and touches made in the meantime are
   * kept. If the prompt fails, nothing is added.
   */
  protected async addText(): Promise<void> {
    const text = await this.orderMessages.openDetailOrderCustomMessage();
    this.selectedMessages.update((messages) => withText(messages, text, Date.now()));
  }

  protected step(index: number, step: 1 | -1): void {
    this.selectedMessages.update((messages) => stepped(messages, index, step));
  }

  /**
   * Reads activePriceLine within the computed values that call it, so keys and rows get new prices
   * when that input changes.
   */
  private extraOf(choice: Choice): ExtraProductPrice {
    const field = this.activePriceLine();
    switch (choice.kind) {
      case 'message':
        return this.orderMessages.getDetailOrderMessagePrice(choice.message, field);
      case 'answer':
        return this.orderMessages.getDetailOrderMessageOptionPrice(choice.option, field);
      case 'separator':
        return NO_EXTRA;
    }
  }

  /**
   * An extra is shown even at a price of 0, since productId alone decides. With "/uni" and custom
   * set, the text is a plus, the formatted amount, "/uni" and an asterisk.
   */
  private priceText({ price, custom, productId }: ExtraProductPrice, each: string): string {
    return productId === null
      ? ''
      : `+${this.renders.renderFormatCurrency(price)}${each}${custom ? '*' : ''}`;
  }
}
