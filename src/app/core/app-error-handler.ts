import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { isCancelled } from './cancelled';
import { isFailure } from './http/failure.rules';
import { isUnfetched, MissingPart } from './later';
import { MissingPartService } from './navigation/missing-part.service';

/** The last stop of what nobody caught. An operator who steps back has done nothing wrong: that ends here without a word. */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  private readonly injector = inject(Injector);

  override handleError(error: unknown): void {
    if (isCancelled(error)) return;
    // The request has already been written to the console.
    if (isFailure(error)) console.warn('Nobody caught this failure:', error.message);
    else if (error instanceof MissingPart) void this.injector.get(MissingPartService).tell(error.fetchAgain);
    else if (isUnfetched(error)) console.warn(error);
    else super.handleError(error);
  }
}
