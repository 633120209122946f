import { Cancelled } from '../../core/cancelled';
import type { LoadersService } from '../../core/overlays/loaders.service';

/** Goes into `.catch(…)`: whatever stopped the work, the operator reads it, and for the caller it was cancelled. */
export function explain(loaders: LoadersService, action: string): (error: unknown) => never {
  return (error) => {
    loaders.handleLoadingMessageError(action, error);
    throw new Cancelled();
  };
}
