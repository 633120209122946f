import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  Type,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AuthService } from '../core/session/auth.service';
import { TokensService } from '../core/session/tokens.service';
import { Section, sections } from './sections';

const skins = ['auto', 'light', 'dark', 'primary'] as const;

/** Every part of the interface kit with its variants, to be looked at and tried. Not in the production build. */
@Component({
  selector: 'app-showcase',
  imports: [IonContent, NgComponentOutlet],
  templateUrl: './showcase.page.html',
  styleUrl: './showcase.page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShowcasePage {
  private readonly auth = inject(AuthService);
  private readonly tokens = inject(TokensService);

  // From the address: /showcase?only=keys&skin=dark&square=1&bold=1&size=20
  readonly only = input('');
  readonly skin = input<string>('');
  readonly square = input<string>('');
  readonly bold = input<string>('');
  readonly size = input<string>('');

  protected readonly skins = skins;
  protected readonly look = linkedSignal(() => ({
    skin: this.skin() || 'auto',
    square: !!this.square(),
    bold: !!this.bold(),
    size: Number(this.size()) || 16,
  }));
  protected readonly shown = computed(() =>
    sections.filter((section) => !this.only() || section.name === this.only()),
  );
  protected readonly loaded = signal<Readonly<Record<string, Type<unknown>>>>({});

  constructor() {
    void this.useSession();
    effect(() => {
      const { skin, square, bold, size } = this.look();
      const classes = document.body.classList;
      for (const name of skins) classes.toggle(`${name}-mode`, name === skin && name !== 'auto');
      classes.toggle('square', square);
      classes.toggle('use-bold', bold);
      document.documentElement.style.fontSize = `${size}px`;
    });
    effect(() => {
      for (const section of this.shown()) void this.load(section);
    });
  }

  protected change(change: Partial<ReturnType<typeof this.look>>): void {
    this.look.update((look) => ({ ...look, ...change }));
  }

  /** The forms and lists of the cloud service work for somebody who has signed in to the till before. */
  private async useSession(): Promise<void> {
    await this.tokens.restore();
    if (!this.tokens.use_token || !this.tokens.token) return;
    await this.auth.loadUser(true);
    // The terminal's own skin has just been put on.
    this.change({});
  }

  private async load({ name, load }: Section): Promise<void> {
    const type = await load();
    this.loaded.update((all) => ({ ...all, [name]: type }));
  }
}
