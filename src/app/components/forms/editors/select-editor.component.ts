/*
 * Offers the field's choices in an Ionic popover or, for long lists on the web, through a button
 * that opens a dialog. Both work with the choices' keys, not their values: the form's value is
 * matched to a key for display, and `take` turns the keys that come back into values for the form.
 * Everything shown derives from the field and the context's value, so nothing is stored here.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { caretDownOutline } from 'ionicons/icons';
import { PlatformService } from '../../../core/platform/platform.service';
import { SelectorsService } from '../../pickers/selectors.service';
import { chosenChoice, needsDialog, noneText, selectChoices } from './choices.rules';
import { FieldContext } from './field-context';

/** A drop-down list, or a box that opens the list dialog when there are many choices. */
@Component({
  selector: 'component-select-editor',
  imports: [IconComponent, IonSelect, IonSelectOption],
  template: `
    @if (usesDialog()) {
      <button
        type="button"
        class="tk-field"
        [id]="context.editorId"
        [class.is-wrong]="context.isWrong()"
        [disabled]="!!field().disabled"
        [attr.aria-labelledby]="context.labelId + ' ' + context.editorId"
        [attr.aria-describedby]="context.notesId"
        aria-haspopup="dialog"
        (click)="pick()"
      >
        <span class="tk-cut">{{ chosen()?.text ?? none() }}</span>
        <tk-icon name="caret-down-outline" aria-hidden="true" />
      </button>
    } @else {
      <div class="tk-field" [class.is-wrong]="context.isWrong()">
        <ion-select
          interface="popover"
          [toggleIcon]="caret"
          [interfaceOptions]="popover"
          [id]="context.editorId"
          [disabled]="!!field().disabled || !choices().length"
          [attr.required]="field().required ? '' : null"
          [multiple]="!!field().multiple"
          [placeholder]="field().placeholder ?? ''"
          [attr.aria-label]="field().label"
          [value]="field().multiple ? chosenKeys() : chosen()?.key"
          (click)="focusChoice()"
          (ionChange)="take($event.detail.value)"
        >
          @for (choice of choices(); track choice.key) {
            <ion-select-option [value]="choice.key" [disabled]="!!choice.disabled">{{
              choice.text
            }}</ion-select-option>
          }
        </ion-select>
      </div>
    }
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      text-align: left;
    }
    tk-icon {
      flex: none;
      color: var(--tk-muted);
    }
    div {
      padding: 0;
    }
    ion-select {
      --highlight-height: 0;
      --padding-start: 14px;
      --padding-end: 14px;
      min-height: 46px;
    }
    ion-select.select-disabled {
      opacity: 1;
    }
    ion-select::part(container) {
      flex: 1;
    }
    ion-select::part(icon) {
      width: 16px;
      color: var(--tk-muted);
      opacity: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectEditorComponent {
  protected readonly caret = caretDownOutline;
  private readonly selectors = inject(SelectorsService);
  private readonly isWeb = inject(PlatformService).isWeb;
  protected readonly context = inject(FieldContext);
  protected readonly field = this.context.field;

  /** As wide as the field and in line with it. */
  protected readonly popover = { size: 'cover', alignment: 'start' };
  /**
   * On the web, 10 options still use the drop-down and 11 open the dialog. The added "none" is not
   * counted, and fields with multiple choice keep the drop-down whatever their length.
   */
  protected readonly usesDialog = computed(() => needsDialog(this.field(), this.isWeb));
  protected readonly choices = computed(() => selectChoices(this.field()));
  /**
   * Undefined when no choice matches and none stands for "none", as in a required field still
   * empty. The drop-down then shows its placeholder, the button the text of `none`.
   */
  protected readonly chosen = computed(() => chosenChoice(this.choices(), this.context.value()));
  protected readonly none = computed(() => noneText(this.field()));
  /**
   * `flat` lets a single value and an array go the same way, and values without a matching choice
   * drop out. With options 3, 5 and 7, the value [3, 7] gives "choice-0" and "choice-2".
   */
  protected readonly chosenKeys = computed(() => {
    const values = [this.context.value()].flat();
    return values.map((value) => chosenChoice(this.choices(), value)?.key).filter(Boolean);
  });

  /** Ionic focuses the present choice before the list is visible, which browsers ignore: we do it again once it is. */
  protected focusChoice(): void {
    // Single choice lists its rows as radios, multiple choice as checkboxes. When no row is
    // checked, the first gets the focus.
    const focus = ({ target }: Event) => {
      const rows = [...(target as HTMLElement).querySelectorAll<HTMLElement>('ion-radio, ion-checkbox')];
      (rows.find((row) => row.ariaChecked === 'true') ?? rows[0])?.focus();
    };
    // Listens on the document because the popover is not inside this component. `once` removes the
    // listener after one opening, and the next click adds a new one.
    document.addEventListener('ionPopoverDidPresent', focus, { once: true });
  }

  /**
   * Turns keys back into the options' own values, so numbers and booleans keep their type. With
   * options 3, 5 and 7, "choice-1" stores 5, and for a multiple field "choice-0" with "choice-2"
   * stores [3, 7]. The added "choice-none" stores an empty string.
   */
  protected take(keys: string | string[]): void {
    const values = [keys].flat().map((key) => this.choices().find((choice) => choice.key === key)?.value);
    this.context.choose(this.field().multiple ? values : values[0]);
  }

  /**
   * Reached only for single choice, so one present key is enough to mark the row. Keys serve as
   * the ids of the dialog's items, which lets its answer go through `take` like that of the
   * drop-down.
   */
  protected async pick(): Promise<void> {
    const items = this.choices().map(({ key, text, disabled }) => ({ id: key, title: text, disabled }));
    const title = `Seleccione ${this.field().label ?? ''}`;
    this.take(await this.selectors.openSelectItemModal(items, this.chosen()?.key, { size: 'numpad', title }));
  }
}
