/*
 * Supplies HTTP, a router without routes, and Ionic with its animations off.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';

export default [provideHttpClient(), provideRouter([]), provideIonicAngular({ animated: false })];
