/*
 * Starts the app in the browser: puts the address right, begins to watch presses on the document,
 * then bootstraps Angular and logs a failed start to the console.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { build } from './app/build';
import { startAddress } from './app/core/navigation/navigation.rules';
import { watchPresses } from './app/components/press/presses';

const developersPages = build.extraRoutes.map((route) => route.path ?? '');
const start = startAddress(location.pathname, build.production, developersPages);
// Has to happen before the bootstrap, as the router takes its first route from the address.
// `replaceState` adds no step to the history, and the query is kept.
if (start) history.replaceState(null, '', start + location.search);

watchPresses(document);
bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
