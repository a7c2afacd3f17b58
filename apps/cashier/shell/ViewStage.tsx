import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFirstScreen } from '../platform/firstScreen';
import { screenKey, useScreenKey } from './boot/screenKey';
import type { ShellView, ShellViews } from './currentView';

/** Draws the current view, and keeps those that stay. */
export function ViewStage({ views, current }: { views: ShellViews; current: string }) {
  useFirstScreen();
  useScreenKey(screenKey('till', current));
  const [opened, setOpened] = useState<readonly string[]>([]);
  if (views[current]?.stays && !opened.includes(current)) setOpened([...opened, current]);
  const drawn = opened.includes(current) ? opened : [...opened, current];
  return drawn.map((key) => {
    const view = views[key];
    return view && <Place key={key} view={view} hidden={key !== current} />;
  });
}

const Place = memo(({ view, hidden }: { view: ShellView; hidden: boolean }) => (
  <View style={[styles.place, hidden && styles.hidden]}>
    <view.component />
  </View>
));

const styles = StyleSheet.create({
  place: { flex: 1, minHeight: 0 },
  hidden: { display: 'none' },
});
