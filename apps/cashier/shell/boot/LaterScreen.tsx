import { type ComponentType, type LazyExoticComponent, lazy, useState } from 'react';

/** A screen whose code comes when it is first drawn, or before by `load`. */
export interface ScreenCode {
  load: () => Promise<unknown>;
  loaded: () => ComponentType | undefined;
  Lazy: LazyExoticComponent<ComponentType>;
}

export function screenCode(read: () => Promise<ComponentType>): ScreenCode {
  let Screen: ComponentType | undefined;
  const load = async () => {
    Screen ??= await read();
    return { default: Screen };
  };
  return { load, loaded: () => Screen, Lazy: lazy(load) };
}

/**
 * Stands there at once when its code has come before. A plain `lazy` still waits then, and React keeps its placeholder
 * for 300 ms.
 */
export function LaterScreen({ code }: { code: ScreenCode }) {
  // Never exchanged while it is drawn: that would start the screen anew.
  const [Screen] = useState(() => code.loaded() ?? code.Lazy);
  return <Screen />;
}
