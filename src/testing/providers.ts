import { provideHttpClient } from '@angular/common/http';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslations } from '../app/core/translations/provide-translations';

export default [
  provideHttpClient(),
  provideRouter([]),
  provideIonicAngular({ animated: false }),
  provideTranslations(),
];
