/*
 * Leads the operator through the levels of a menu, one dialog after the other, and gives back the
 * menu line with what was chosen. The levels come sorted from the rules, each product is looked up
 * in the library by its code, and the collected choices go back to the rules, which set price and
 * items. The dialogs must follow one another, since the order of the answers becomes the order of
 * the items.
 */
import { inject, Injectable } from '@angular/core';
import type { SelectOption } from '../../components/pickers/select-option';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { isCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { MenuLevel } from '../../core/records/menu.model';
import type { PriceField } from '../../core/records/product.model';
import type { SaleDetail } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { LibraryService } from '../library/library.service';
import { SaleSettingsService } from '../sale-settings.service';
import { type MenuChoice, menuLevels, withMenuItems } from './menu-levels.rules';

/**
 * Value of the option that declines a level. It must differ from the product ids, as the answer is
 * matched against them.
 */
const NOTHING = -1;

/** Lets the operator put a menu together. */
@Injectable({ providedIn: 'root' })
export class MenuLevelsService {
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly selectors = inject(SelectorsService);

  /** Asks level by level; rejects with `Cancelled` when nothing was chosen, and the operator has read so. */
  async askDetailMenuLevels(menu: SaleDetail, field: PriceField | null): Promise<SaleDetail> {
    const levels = menuLevels(menu, this.library.getProductLibrary(menu.code));
    const choices: MenuChoice[] = [];
    for (const [index, level] of levels.entries()) {
      // The number counts skipped levels too: when the first has no product left, the first dialog
      // is titled 2#.
      const choice = await this.askLevel(level, index + 1);
      if (choice) choices.push(choice);
    }
    // One choice is enough, whichever level it comes from.
    if (choices.length) return withMenuItems(menu, choices, field, this.saleSettings.current());
    return this.loaders.refuse('Erro ao Lançar o Artigo Menu', 'Deve seleccionar pelo menos 1 Item do Menu.');
  }

  private async askLevel(level: MenuLevel, number: number): Promise<MenuChoice | null> {
    // Unknown codes drop out of the list, and an item without a price adds 0.
    const choices = (level.items ?? []).flatMap(({ code, price = 0 }): MenuChoice[] => {
      const product = this.library.getProductLibrary(code);
      return product ? [{ product, extra: price }] : [];
    });
    // A product that has left the library can't be sold: it is no choice.
    if (!choices.length) return null;
    const options: SelectOption[] = choices.map(({ product, extra }) => ({
      value: product.id,
      text: html`${product.short_description}` + this.extraText(extra),
    }));
    if (level.is_optional) options.push({ value: NOTHING, text: 'Não, Obrigado', color: 'dark' });
    const title = html`${number}# ${level.description}` + (level.is_optional ? ' [ Opcional ]' : '');
    try {
      const chosen = await this.selectors.openSelectOptionModal(options, null, { title }, true);
      // NOTHING matches no product, so declining gives null just as leaving the dialog does.
      return choices.find(({ product }) => isSameId(product.id, chosen)) ?? null;
    } catch (error) {
      // Leaving skips this level only, and the loop goes on to the next. Other errors end the
      // whole menu.
      if (isCancelled(error)) return null;
      throw error;
    }
  }

  /**
   * An extra of 0 or less is not shown, in step with withMenuItems, which doesn't take it off the
   * price either.
   */
  private extraText(extra: number): string {
    return extra > 0
      ? html`<br /><span class="t-small">+${this.renders.renderFormatCurrency(extra)}</span>`
      : '';
  }
}
