import { Injectable } from '@angular/core';
import { Settings } from './settings';

/** The session: who is signed in, at which company and terminal, and every setting that follows from it. */
@Injectable({ providedIn: 'root' })
export class AuthService extends Settings {}
