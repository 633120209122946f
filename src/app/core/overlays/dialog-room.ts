import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  type ComponentRef,
  createComponent,
  EnvironmentInjector,
  inject,
  Injectable,
  inputBinding,
  type InputSignalWithTransform,
  isSignal,
  outputBinding,
  type OutputRef,
  type Signal,
  type Type,
  ViewContainerRef,
} from '@angular/core';

type InputsOf<C> = {
  [
    K in keyof C as C[K] extends InputSignalWithTransform<infer _Read, infer _Write> ? K : never
  ]?: C[K] extends InputSignalWithTransform<infer _Read, infer T> ? T | Signal<T> : never;
};
type OutputsOf<C> = {
  [K in keyof C as C[K] extends OutputRef<unknown> ? K : never]?: C[K] extends OutputRef<infer T>
    ? (value: T) => void
    : never;
};

export interface DialogBindings<C> {
  inputs?: InputsOf<C>;
  on?: OutputsOf<C>;
}

@Component({ selector: 'app-dialog-room', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class RoomComponent {
  readonly dialogs = inject(ViewContainerRef);
}

/** Draws what stands in dialogs, apart from the pages: one that throws while it is drawn would freeze them too. */
@Injectable({ providedIn: 'root' })
export class DialogRoom {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly room = createComponent(RoomComponent, { environmentInjector: this.environmentInjector });

  constructor() {
    inject(ApplicationRef).attachView(this.room.hostView);
  }

  draw<C>(type: Type<C>, { inputs = {}, on = {} }: DialogBindings<C>): ComponentRef<C> {
    const content = this.room.instance.dialogs.createComponent(type, {
      // The newest is drawn first. An older dialog that throws while it is drawn stops those after it, and the newest
      // may be the screen that says what went wrong.
      index: 0,
      environmentInjector: this.environmentInjector,
      bindings: [
        ...Object.entries(inputs).map(([name, value]) =>
          inputBinding(name, isSignal(value) ? value : () => value),
        ),
        ...Object.entries(on).map(([name, listener]) =>
          outputBinding(name, listener as (value: unknown) => void),
        ),
      ],
    });
    content.changeDetectorRef.detectChanges();
    return content;
  }
}
