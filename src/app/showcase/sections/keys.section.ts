/*
 * Shows the button and tile styles side by side as static samples, with no click handlers. The
 * class does no more than supply the colour names and one inline picture; the states come from
 * classes and attributes written straight into the template. It relies on style classes such as
 * tk-key and tk-tile being defined outside this component, since its own styles cover just the
 * grid and the headings.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';

/**
 * The grid fits as many columns of at least 104px as the width allows and stretches them to fill
 * it. With 8px gaps, a width of 440px gives four columns, as 4 × 104 + 3 × 8 = 440. Tile rows are
 * fixed at 124px, so the long product name has to fit in the same height as the short ones.
 */
@Component({
  selector: 'app-section-keys',
  imports: [IconComponent],
  template: `
    <h3 class="text-muted">Keys: the named colours</h3>
    <div class="row">
      @for (color of colors; track color) {
        <button type="button" class="tk-key color-{{ color }}">{{ color }}</button>
      }
    </div>

    <h3 class="text-muted">Keys: states</h3>
    <div class="row">
      <button type="button" class="tk-key">Gaveta</button>
      <button type="button" class="tk-key is-chosen">Sala</button>
      <button type="button" class="tk-key color-primary is-pressed">
        <tk-icon name="cash-outline" aria-hidden="true" />Pagar
      </button>
      <button type="button" class="tk-key" disabled>Gaveta</button>
      <button type="button" class="tk-key" aria-busy="true"><span class="tk-spinner"></span>Gaveta</button>
      <button type="button" class="tk-key is-corner">
        <span class="tk-caption">7,35&nbsp;€</span
        ><tk-icon name="arrow-undo-outline" class="ink-info" aria-hidden="true" />Última
      </button>
      <button type="button" class="tk-key ink-danger">
        <tk-icon name="trash-outline" aria-hidden="true" />Cancelar
      </button>
      <button type="button" class="tk-key color-warning has-wash is-chosen">Cafés</button>
      <button type="button" class="tk-key color-danger is-outline">
        <tk-icon name="warning-outline" aria-hidden="true" />Alertas
      </button>
    </div>

    <h3 class="text-muted">Tiles</h3>
    <div class="row tiles">
      <button type="button" class="tk-tile color-danger">
        <span class="tk-name">Pastel de Nata</span><span class="tk-price">1,30&nbsp;€</span>
      </button>
      <button type="button" class="tk-tile color-danger is-pressed">
        <span class="tk-name">Pastel de Nata</span><span class="tk-price">1,30&nbsp;€</span>
      </button>
      <button type="button" class="tk-tile">
        <span class="tk-name">Saco de Papel</span><span class="tk-price">0,10&nbsp;€</span>
      </button>
      <button type="button" class="tk-tile color-warning">
        <img alt="" [src]="photo" /><span class="tk-name">Café</span><span class="tk-price">0,80&nbsp;€</span>
      </button>
      <button type="button" class="tk-tile color-primary">
        <span class="tk-name">Francesinha Especial da Casa com Ovo e Batata</span
        ><span class="tk-price">12,90&nbsp;€</span>
      </button>
      <button type="button" class="tk-tile color-danger">
        <span class="tk-name">Bolo de Aniversário</span><span class="tk-price">Sem Preço</span>
      </button>
      <button type="button" class="tk-tile color-warning"><span class="tk-name">Meia de Leite</span></button>
    </div>
  `,
  styles: `
    .row {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(104px, 1fr));
      gap: 8px;
    }
    .tiles {
      grid-auto-rows: 124px;
    }
    h3 {
      margin: 16px 0 8px;
      font-size: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeysSection {
  /**
   * A string here is both the button's text and the end of its class: 'primary' gives
   * color-primary. It is also the track key of the loop, so a name must not appear twice.
   */
  protected readonly colors = [
    'primary',
    'secondary',
    'tertiary',
    'success',
    'warning',
    'danger',
    'info',
    'dark',
    'medium',
    'light',
    'white',
  ];
  /**
   * The picture is inline, so the tile needs no asset file. Inside a data URL a bare # would begin
   * the fragment and cut the drawing off, hence %23 in the fill colours. The attributes use single
   * quotes because the string itself is in double quotes.
   */
  protected readonly photo =
    "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 130 66'><rect width='130' height='66' fill='%23e6d5bd'/><circle cx='65' cy='33' r='46' fill='%23fff'/><circle cx='65' cy='33' r='25' fill='%236b4226'/></svg>";
}
