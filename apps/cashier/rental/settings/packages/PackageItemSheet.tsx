/*
 * Lets one menu item be searched and picked for a package. It only reports the variant's id
 * through onPick; adding it and leaving the sheet are up to the caller. Both the back and the
 * close control call onBack, so neither closes more than this step.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SearchBox } from '../../../kit/form/SearchBox';
import { fmtIDR } from '../../../kit/format/money';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { Text } from '../../../kit/text/Text';
import type { MenuChoice } from './menuChoices';

/**
 * Limits the rows drawn at once, not what can be found.
 */
const MOST_ROWS = 40;

/** Something from the menu that comes with a package. */
export function PackageItemSheet(props: {
  name: string;
  menu: readonly MenuChoice[];
  onPick: (variantId: string) => void;
  onBack: () => void;
}) {
  const t = useT();
  const [query, setQuery] = useState('');
  // An empty search is contained in every label, so the sheet opens with the first 40 of the menu.
  const wanted = query.trim().toLowerCase();
  // The filter must run before the cut: an item at place 200 would otherwise never show up,
  // however exact the search.
  const found = props.menu.filter(({ label }) => label.toLowerCase().includes(wanted)).slice(0, MOST_ROWS);
  return (
    <ModalSheet
      width={520}
      title={t('rental.cfg.pkgItems.title')}
      subtitle={props.name}
      onBack={props.onBack}
      onClose={props.onBack}
    >
      <View style={styles.body}>
        <View style={styles.search}>
          <SearchBox value={query} onChange={setQuery} label={t('rental.cfg.pkgItems.search')} onPaper />
        </View>
        {props.menu.length === 0 && <Note>{t('rental.pkg.noVariants')}</Note>}
        <View>
          {found.map(({ variantId, label, price }, index) => (
            <SettingsRow
              key={variantId}
              label={label}
              last={index === found.length - 1}
              onPress={() => props.onPick(variantId)}
              controlEnd
            >
              <Text style={styles.price}>{fmtIDR(price)}</Text>
            </SettingsRow>
          ))}
        </View>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  search: { flexDirection: 'row' },
  body: { gap: 12 },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
