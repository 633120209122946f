/*
 * Gathers the providers the application starts with: error handling, HTTP, routing, Ionic, and the
 * factories behind tokens such as `LINE_MOVER`, so that code injecting a token need not import the
 * dialog or service that answers it. What is wrapped in `later` is reached by a dynamic import and
 * lies in a chunk of its own.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { ApplicationConfig, ErrorHandler, provideBrowserGlobalErrorListeners } from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withComponentInputBinding,
  withPreloading,
} from '@angular/router';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { injectLater, later } from './core/later';
import { PreloadsPages } from './core/navigation/preloads-pages';
import { provideIonic } from './core/platform/provide-ionic';
import { routes } from './app.routes';
import { AppErrorHandler } from './core/app-error-handler';
import { authHeadersInterceptor } from './core/http/auth-headers.interceptor';
import { httpErrorsInterceptor } from './core/http/http-errors.interceptor';
import { shellTransportInterceptor } from './core/http/shell-transport.interceptor';
import { ErrorNetworkComponent } from './components/screens/error-network.component';
import { IDLE_STATION, IDLE_SYNC } from './salesman/idle-station';
import { injectSync } from './offline/fetch-sync';
import { LAZY_SCREENS, LazyScreens } from './core/overlays/lazy-screens';
import { MESSAGES_EDITOR } from './sale/kitchen/messages-editor';
import { type LinesTaken, SALESMAN_RECORD } from './sale/salesman-record.service';
import { LINE_MOVER } from './sale/tables/line-mover';
import { messagesEditorDialog } from './sale-view/messages/messages-editor-dialog';
import { lineMoverDialog } from './sale-view/mover/line-mover-dialog';
import { idleStation } from './shell/branding/branding-while-idle';
import { dialogMotion } from '../theme/motion';

/**
 * `ErrorNetworkComponent` is imported statically, so showing it takes no further request; the
 * other two first need their chunk to arrive.
 */
const lazyScreens: LazyScreens = {
  errorNetwork: ErrorNetworkComponent,
  functionsMenu: later(() => import('./shell/menus/actions-pos.page').then((file) => file.ActionsPosPage)),
  imagePreview: later(() =>
    import('./components/images/image-preview.component').then((file) => file.ImagePreviewComponent),
  ),
};

const syncActions = later(() =>
  import('./offline/sync-actions.service').then((file) => file.SyncActionsService),
);

/**
 * A request passes the interceptors in the order of the list and its answer comes back in reverse.
 * So `shellTransportInterceptor` stands nearest to the backend and gets requests that the other
 * two have already handled; changing the order changes what each one sees. `dialogMotion` is
 * spread last, so its values win over settings of the same name above it.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
    provideHttpClient(
      withInterceptors([authHeadersInterceptor, httpErrorsInterceptor, shellTransportInterceptor]),
    ),
    provideRouter(routes, withPreloading(PreloadsPages), withComponentInputBinding()),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideIonic({
      mode: 'md',
      rippleEffect: false,
      animated: !matchMedia('(prefers-reduced-motion: reduce)').matches,
      innerHTMLTemplatesEnabled: true,
      ...dialogMotion,
    }),
    { provide: IDLE_STATION, useFactory: idleStation },
    {
      provide: IDLE_SYNC,
      useFactory: () => {
        // Fetched here because `inject` works only while the factory runs; the function returned
        // below is called later, outside that context.
        const sync = injectSync();
        return () => sync((engine) => engine.syncAllIfMaxSalesExceeded());
      },
    },
    { provide: LAZY_SCREENS, useValue: lazyScreens },
    { provide: LINE_MOVER, useFactory: lineMoverDialog },
    { provide: MESSAGES_EDITOR, useFactory: messagesEditorDialog },
    {
      provide: SALESMAN_RECORD,
      useFactory: () => {
        const actions = injectLater(syncActions);
        // `target` is split off to choose the record: with one, it is put back and the lines count
        // as transferred; without one, they count as cancelled and `taken` has no such key.
        return async ({ target, ...taken }: LinesTaken) => {
          const records = await actions();
          return target
            ? records.addSalesmanTransferedItem({ ...taken, target })
            : records.addSalesmanCanceledItem(taken);
        };
      },
    },
  ],
};
