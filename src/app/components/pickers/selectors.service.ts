/*
 * Opens one of three dialogs, a grid of keys, a list or radio buttons, and turns its events into a
 * promise. The form factor and `inGrid` decide which one. Every route ends in `choice`, which
 * prepares the heading and hands the dialog two callbacks, one to pick and one to leave. A pick
 * resolves the promise; a dialog that closes without one rejects it, so callers must expect
 * `Cancelled` as a normal outcome.
 */
import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { DatesService } from '../../core/formats/dates.service';
import { stripHtmlTags } from '../../core/formats/markup.rules';
import { DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { ListsService } from '../lists/lists.service';
import { ItemDates, pickerRows } from './item-list.rules';
import { RadioSelectComponent } from './radio-select.component';
import type {
  OptionValue,
  PickerDialog,
  SelectItem,
  SelectItemDialog,
  SelectOption,
  SelectOptionDialog,
} from './select-option';
import { SelectOptionModalComponent } from './select-option-modal.component';
import { choiceWithoutAsking, gridDialogClass, gridOptions, pickerTitle } from './select-option.rules';

/** Asks the operator to choose. Resolves with the chosen value; rejects with `Cancelled` when he leaves without one. */
@Injectable({ providedIn: 'root' })
export class SelectorsService {
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly dialogs = inject(Dialogs);
  private readonly lists = inject(ListsService);
  private readonly platform = inject(PlatformService);

  /** `inGrid` keeps the choice a short question on phones too, where it would else be a list. */
  async openSelectOptionModal<V extends OptionValue>(
    options: readonly SelectOption<V>[],
    current?: OptionValue | null,
    dialog: SelectOptionDialog = {},
    inGrid = false,
  ): Promise<V> {
    // Phones branch off before the automatic choice, so there even a single option is shown, and
    // `auto` and `force` have no effect.
    if (this.isPhone()) {
      return inGrid ? this.openRadios(options, dialog) : this.openSelectItemModal(options, current, dialog);
    }
    const choice = choiceWithoutAsking(options, dialog);
    // Null means that the operator has to be asked; anything else is the answer, and no dialog
    // opens.
    return choice === null ? this.openGrid(options, current, dialog) : (choice as V);
  }

  openSelectItemModal<V extends OptionValue>(
    items: readonly SelectItem<V>[],
    current?: OptionValue | null,
    dialog: SelectItemDialog = {},
  ): Promise<V> {
    // The search is hidden unless `search` is true or `hideSearch` is explicitly false; with both
    // left out there is none.
    const { cssClass, size, search, hideSearch } = dialog;
    return this.choice(dialog, (heading, pick, leave) =>
      this.lists.open({
        ...heading,
        items: pickerRows(items, current, dialog, this.itemDates),
        hideSearch: !search && hideSearch !== false,
        // A click that brings no item counts as leaving, and so ends in a rejection.
        itemClick: ({ item }) => (item ? pick(item as V) : leave()),
        cssClass: [items.length <= 4 ? 'modal-medium' : 'modal-large', cssClass, size && `modal-${size}`]
          .filter(Boolean)
          .join(' '),
      }),
    );
  }

  private openGrid<V extends OptionValue>(
    options: readonly SelectOption<V>[],
    current: OptionValue | null | undefined,
    dialog: SelectOptionDialog,
  ): Promise<V> {
    // Orientation matters only on a mobile platform; held upright, it makes each numeric width at
    // least half a row.
    const isUprightPhone = this.platform.isMobile && this.platform.isDevicePortrait();
    // The close control needs both the heading's permission and a `useDismiss` that isn't false.
    // The backdrop is turned off in any case, so a touch beside the grid doesn't end the question.
    return this.choice(dialog, (heading, pick, leave) =>
      this.dialogs.open(SelectOptionModalComponent, {
        label: stripHtmlTags(heading.title),
        inputs: {
          ...heading,
          useDismiss: heading.useDismiss && dialog.useDismiss !== false,
          options: gridOptions(options, current, dialog, isUprightPhone),
        },
        on: { optionClick: (value) => pick(value as V), dismiss: leave },
        cssClass: `${gridDialogClass(options.length, dialog, this.platform.isTablet)} modal-auto`,
        backdropDismiss: false,
      }),
    );
  }

  private openRadios<V extends OptionValue>(
    options: readonly SelectOption<V>[],
    dialog: SelectOptionDialog,
  ): Promise<V> {
    // The radio dialog shows its titles as plain text, so tags would appear literally and are
    // stripped. Headers are left out because they can't be chosen, and no current value is passed
    // since the rows always start unmarked. Here the backdrop follows the same permission as the
    // close key.
    return this.choice(dialog, (heading, pick, leave) =>
      this.dialogs.open(RadioSelectComponent, {
        label: stripHtmlTags(heading.title),
        inputs: {
          title: stripHtmlTags(heading.title),
          subTitle: stripHtmlTags(heading.subTitle),
          useDismiss: heading.useDismiss,
          options: gridOptions(options, null, dialog, false).filter((option) => !option.isHeader),
        },
        on: { optionClick: (value) => pick(value as V), dismiss: leave },
        cssClass: 'modal-extra-small',
        backdropDismiss: heading.useDismiss,
      }),
    );
  }

  /** Waits for the first choice in the dialog that `open` opens. */
  private choice<V extends OptionValue>(
    { title, subTitle = '', backdropDismiss = true, required = false, skipDismiss }: PickerDialog,
    open: (heading: PickerHeading, pick: (value: V) => void, leave: () => void) => DialogHandle,
  ): Promise<V> {
    return new Promise<V>((resolve, reject) => {
      // `required` wins over `backdropDismiss`: with both true, `useDismiss` is false.
      const heading = {
        title: pickerTitle(title),
        subTitle,
        useDismiss: backdropDismiss && !required,
      };
      // Only closes; the rejection follows from `closed` below. `dialog` is declared after these
      // callbacks, so `open` must not call them before it returns.
      const leave = () => void dialog.close({ cancel: true });
      const pick = (value: V) => {
        // Settles the promise before closing, so the rejection that follows the closing has no
        // effect any more.
        resolve(value);
        // With `skipDismiss` the dialog stays and may report further picks, but the promise keeps
        // the first one.
        if (!skipDismiss) void dialog.close();
      };
      const dialog = open(heading, pick, leave);
      // The single place that rejects, so every way of closing without a pick ends the same,
      // whether by key, by backdrop or from outside.
      void dialog.closed.then(() => reject(new Cancelled()));
    });
  }

  /** A phone whose terminal uses the layout with tabs has no room for a grid of keys. */
  private isPhone(): boolean {
    // Both conditions must hold: a tablet gets the grid even with the tab layout, and so does any
    // other device without that layout.
    return this.settings.terminalPosUseLayoutTabs && !this.platform.isTablet;
  }

  /**
   * Arrow functions keep `this` bound to the service when the row rules call them through this
   * object.
   */
  private readonly itemDates: ItemDates = {
    dayLabel: (date) => this.dates.getInDays(date, true),
    shortDate: (date) =>
      this.dates.getLocaleDateString(date, {
        weekday: 'short',
        day: '2-digit',
        month: 'short',
        year: 'numeric',
      }),
  };
}

/**
 * What `choice` has already worked out for the dialogs: a title with its default and closing mark
 * applied, and one flag for whether leaving is allowed.
 */
interface PickerHeading {
  title: string;
  subTitle: string;
  useDismiss: boolean;
}
