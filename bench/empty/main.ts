// The till without the till: the same framework, router and frame around one empty page.
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { provideIonic } from '../../src/app/core/platform/provide-ionic';

/**
 * Holds just one button, which is there to be touched as soon as the page stands. The class on the
 * host makes it a page in the eyes of Ionic's outlet.
 */
@Component({
  selector: 'app-empty',
  template: `<button type="button">Ir para Vendas</button>`,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EmptyPage {}

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet],
  template: `<ion-app><ion-router-outlet /></ion-app>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class RootComponent {}

// The path '**' matches any address, so the page opens wherever the server is asked. provideIonic
// is the till's own function, which keeps the setup of both alike.
bootstrapApplication(RootComponent, {
  providers: [provideRouter([{ path: '**', component: EmptyPage }]), provideIonic({ mode: 'md' })],
}).catch((error: unknown) => console.error(error));
