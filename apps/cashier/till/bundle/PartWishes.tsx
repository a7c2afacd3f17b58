/*
 * Shows one part of a package as a row that unfolds into its option groups. Only the folding is
 * kept here: the picks come in as `wish` and go out through `onChange`, so closing the row takes
 * `OptionGroups` off the screen without losing what was picked.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { minimumOf } from '@meradin/domain/options/selection';
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BundleOption } from '../../catalog/bundleChoices';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OptionGroups, type OptionPicks } from '../line/OptionGroups';

/** Folded until somebody asks for it, since most take a part as it is; open where something has to be chosen. */
export function PartWishes(props: {
  option: BundleOption;
  groups: readonly ModifierGroup[];
  /**
   * Owned by the caller, which has to pass the changed picks back in for them to show.
   */
  wish: OptionPicks;
  onChange: (wish: OptionPicks) => void;
}) {
  const { option, groups, wish, onChange } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Read once, when the row is first shown: with minimums of 0 and 1 it starts open, with 0 and 0
  // or no groups it starts folded. Groups that change later don't move it, and a required group
  // can still be folded away.
  const [isOpen, setOpen] = useState(groups.some((group) => minimumOf(group) > 0));
  // A group without a usable name gives an empty string here.
  const about = groups.map(({ name_localized }) => pickLocalized(name_localized, locale, '')).join(', ');
  return (
    <View style={styles.part}>
      <Press
        label={t('bundlePicker.wishesTpl', { name: option.label, about })}
        expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.head}
      >
        <SubText numberOfLines={1} style={styles.about}>
          <Text style={[styles.name, { color: theme.text }]}>{option.label}</Text>
          {` · ${about}`}
        </SubText>
        {isOpen ? (
          <I.ChevronU size={18} color={theme.textMuted} />
        ) : (
          <I.ChevronD size={18} color={theme.textMuted} />
        )}
      </Press>
      {isOpen && (
        <View style={styles.groups}>
          <OptionGroups groups={groups} picks={wish} onChange={onChange} sizeId={option.itemVariantID} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { marginTop: 8 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  about: { flex: 1, fontSize: 13, lineHeight: 18, fontWeight: '500' },
  name: { fontWeight: '700' },
  groups: { gap: 16, paddingTop: 4, paddingBottom: 8 },
});
