import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { registerIcons } from './app/icons';
import { showPresses } from './theme/press';

registerIcons();
showPresses(document);
bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
