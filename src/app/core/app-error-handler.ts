import { ErrorHandler, Injectable } from '@angular/core';
import { isCancelled } from './cancelled';
import { isFailure } from './http/failure.rules';

/** The last stop of what nobody caught. An operator who steps back has done nothing wrong: that ends here without a word. */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  override handleError(error: unknown): void {
    if (isCancelled(error)) return;
    // The request has already been written to the console.
    if (isFailure(error)) console.warn('Nobody caught this failure:', error.message);
    else super.handleError(error);
  }
}
