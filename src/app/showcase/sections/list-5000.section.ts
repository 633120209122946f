/*
 * Builds a long list in memory, 5000 rows unless the address says otherwise, and gives it to the
 * list component as a page body. The query is read once from the route snapshot, so a later change
 * of the parameters does not rebuild the rows.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { ListItem } from '../../components/lists/rows/list-item';
import { ListItemsModalComponent } from '../../components/lists/list-items-modal.component';

const names = [
  'Café Expresso',
  'Pastel de Nata',
  'Croissant Misto',
  'Água com Gás',
  'Sumo de Laranja',
  'Bolo de Aniversário',
  'Tosta Mista',
];

/** `/showcase?only=list-5000&rows=50` makes it shorter, `&current=4000` chooses a row. The benchmark types into its search field. */
@Component({
  selector: 'app-section-list-5000',
  imports: [ListItemsModalComponent],
  template: `
    <component-list-items-modal
      [options]="{ isRoute: true, usePageHeader: false, hideScroller: true, items: items() }"
      (itemClick)="picked.set($event.item)"
    />
    <output>{{ picked() }}</output>
  `,
  styles: `
    component-list-items-modal {
      height: 600px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class List5000Section {
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  /**
   * A missing, non-numeric or zero value is falsy after Number and gives 5000.
   */
  private readonly count = Number(this.query.get('rows')) || 5000;
  /**
   * Without the parameter Number(null) is 0, which matches no row because ids start at 1.
   */
  private readonly current = Number(this.query.get('current'));
  protected readonly picked = signal<unknown>('');
  protected readonly items = computed(() =>
    Array.from({ length: this.count }, (_, at): ListItem => {
      // For at = 8 the name is names[1], the title 'Pastel de Nata 9', the code 000296 and the
      // value 1,04 €.
      const name = names[at % names.length]!;
      return {
        id: at + 1,
        title: `${name} ${at + 1}`,
        subTitle: `Código: <b>${String(at * 37).padStart(6, '0')}</b>`,
        value: `${((at * 13) % 2000) / 100}`.replace('.', ',') + ' €',
        icon: 'pricetag-outline',
        active: at + 1 === this.current,
      };
    }),
  );
}
