import type { Outlet } from '@meradin/wire/outlet/outlets';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StarterMenuList, useStarterCta } from './StarterMenuList';
import { useStarterMenu } from './useStarterMenu';

/** Fills a new menu from what such places usually sell: tick, set the prices, done. */
export function StarterMenuSheet({ outlet, onClose }: { outlet: Outlet; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const margin = useIsPhone() ? 16 : 24;
  const menu = useStarterMenu(outlet);
  const cta = useStarterCta(menu);
  const { vertical } = outlet;
  const { busy, error } = menu;
  return (
    <LargeSheet label={t(shopKey(vertical, 'starterMenu.title'))} onClose={busy ? undefined : onClose}>
      <SheetHeader
        title={t(shopKey(vertical, 'starterMenu.title'))}
        subtitle={t(shopKey(vertical, 'starterMenu.hint'))}
        margin={margin}
        onClose={onClose}
      />
      <ScrollView
        key={menu.pack?.slug}
        style={styles.list}
        contentContainerStyle={{ paddingHorizontal: margin }}
        keyboardShouldPersistTaps="handled"
      >
        <StarterMenuList menu={menu} />
      </ScrollView>
      <View style={[styles.foot, { borderColor: theme.rowRule, paddingHorizontal: margin }]}>
        {error && <Note tone="danger">{error}</Note>}
        <PrimaryCta
          label={cta}
          disabled={menu.pick.size === 0}
          busy={busy}
          onPress={async () => {
            if (await menu.add()) onClose();
          }}
        />
      </View>
    </LargeSheet>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  foot: { borderTopWidth: 1, paddingVertical: 16, gap: 8 },
});
