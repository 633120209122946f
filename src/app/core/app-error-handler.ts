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
    else if (isOfNetwork(error)) console.warn(error);
    else super.handleError(error);
  }
}

/** A part of the till that can't be fetched is no fault in it. Whoever needs it says so; libraries that prepare something don't. */
function isOfNetwork(error: unknown): boolean {
  return error instanceof TypeError && /dynamically imported module|importing a module/i.test(error.message);
}
