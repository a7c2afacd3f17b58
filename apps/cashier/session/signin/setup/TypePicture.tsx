import { type ComponentType, useEffect } from 'react';
import { View } from 'react-native';
import { createStore, useStore } from '../../../platform/createStore';
import { setupSlots, type TypePictureProps } from './setupSlots';

/** Wrapped, since a store calls what it is given. */
const loaded = createStore<{ Picture: ComponentType<TypePictureProps> } | null>(null, 'device');

/** What a business of a type looks like, once that has come; a name alone says it, too. */
export function TypePicture({ size = 28, ...about }: Omit<TypePictureProps, 'size'> & { size?: number }) {
  const Picture = useStore(loaded)?.Picture;
  useEffect(() => {
    if (loaded.get()) return;
    setupSlots.loadPicture?.().then(
      (Known) => loaded.set({ Picture: Known }),
      () => undefined,
    );
  }, []);
  return <View style={{ width: size, height: size }}>{Picture && <Picture {...about} size={size} />}</View>;
}
