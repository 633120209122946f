import {
  computed,
  EnvironmentInjector,
  inject,
  Injectable,
  InjectionToken,
  runInInjectionContext,
  signal,
  type Type,
} from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { MenuContext } from '../menus/menu.rules';
import { MenusService } from '../menus/menus.service';
import { offeredItems, type SectionItem } from './section.rules';

/** A part of the till with a side menu of its own and a page for each entry of it. */
export interface Section<Facts = unknown> {
  /** As its address names it: "tills" stands at "/pos/tills". */
  name: string;
  title: string;
  menu: readonly SectionItem<Facts>[];
  /** Shows every entry; which one, its route parameter `tab` says. */
  page: Type<unknown>;
  /** Where it begins: the first of these that is offered. Without it, the first entry. */
  start?: readonly string[];
  /** What conditions, card and lines need and must be waited for. Asked at each entrance; it must not reject. */
  facts?: () => Promise<Facts>;
  /** Who is signed in, above the menu. */
  card?: (context: MenuContext, facts: Facts) => { title: string; subTitle: string };
  /** Small print below the menu. */
  lines?: (context: MenuContext, facts: Facts) => readonly string[];
  /** Staff find the companion app below the menu. */
  offersApp?: boolean;
}

export const SECTION = new InjectionToken<Section<never>>('section');

/** What the operator may see of the section that he is in. */
@Injectable()
export class SectionAccess {
  readonly section = inject(SECTION);
  readonly context = inject(MenusService).context;
  readonly facts = signal<unknown>(undefined);
  readonly offered = computed(() => offeredItems(this.section.menu, this.context, this.facts() as never));

  private readonly injector = inject(EnvironmentInjector);
  private readonly loaders = inject(LoadersService);

  async prepare(): Promise<true> {
    const { facts, title } = this.section;
    if (facts)
      this.facts.set(
        await this.loaders.showWhenSlow(`A Abrir ${title}...<br>Por Favor Aguarde.`, () =>
          runInInjectionContext(this.injector, facts),
        ),
      );
    return true;
  }
}
