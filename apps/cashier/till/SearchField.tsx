import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { TextInput } from '../kit/text/TextInput';
import { useThemeOnly } from '../kit/theme/useTheme';
import { searchMenu, useSellFilter } from './sellFilter';

/** `iconOnly`: just its icon, until someone searches. */
export function SearchField(props: { iconOnly?: boolean /** Stands on white paper. */; onPaper?: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  const { query } = useSellFilter();
  const [typing, setTyping] = useState(false);
  const open = typing || query !== '';
  const iconOnly = props.iconOnly && !open;
  const ground = props.onPaper ? theme.chip : theme.surface;
  return (
    <View style={[styles.field, open && styles.open]}>
      <TextInput
        value={query}
        onChangeText={searchMenu}
        onFocus={() => setTyping(true)}
        onBlur={() => setTyping(false)}
        placeholder={iconOnly ? '' : t('till.search')}
        aria-label={t('till.search')}
        inputMode="search"
        autoCapitalize="none"
        autoCorrect={false}
        style={[styles.input, { backgroundColor: ground, borderColor: typing ? theme.brand : ground }]}
      />
      <View pointerEvents="none" style={[styles.icon, iconOnly && styles.middle]}>
        <I.Search color={theme.textMuted} />
      </View>
      {query !== '' && (
        <Press label={t('till.clearSearch')} onPress={() => searchMenu('')} style={styles.clear}>
          <I.X size={18} color={theme.textSub} />
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flex: 1, minWidth: 44, height: 44 },
  open: { minWidth: 220 },
  input: {
    flex: 1,
    minWidth: 0,
    paddingVertical: 0,
    paddingLeft: 39,
    paddingRight: 11,
    borderWidth: 2,
    borderRadius: 14,
    fontSize: 14,
    fontWeight: '500',
  },
  bare: { paddingLeft: 0, paddingRight: 0 },
  icon: { position: 'absolute', top: 12, left: 13 },
  middle: { left: 0, right: 0, alignItems: 'center' },
  clear: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
