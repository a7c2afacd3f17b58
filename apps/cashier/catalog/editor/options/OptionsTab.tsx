import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { orderModifierGroups } from '../../../api/catalog/itemWrites';
import { useLocale } from '../../../i18n/I18nProvider';
import { IconButton } from '../../../kit/controls/IconButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { itemWritten } from '../../visibilitySignal';
import { useTyped } from '../editorStore';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { useSaveAttempt } from '../useSaveAttempt';
import { GroupPicker } from './GroupPicker';
import { GroupSheet } from './GroupSheet';
import { groupSummary } from './groupSummary';
import { useGroupEdit } from './useGroupEdit';

/** What a guest chooses about an item, such as how sweet it is. */
export function OptionsTab() {
  const { item } = useOpenItem();
  return item ? <GroupList item={item} /> : null;
}

function GroupList({ item }: { item: CatalogItem }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { busy, attempt } = useSaveAttempt({ inToast: true });
  const { open } = useGroupEdit();
  const groups = item.modifier_groups ?? [];

  const moveUp = (at: number) =>
    attempt(async () => {
      const ids = groups.map(({ id }) => id);
      ids.splice(at - 1, 2, ids[at]!, ids[at - 1]!);
      await orderModifierGroups(item.id, ids);
      itemWritten();
    });

  return (
    <>
      {groups.length === 0 && (
        <View style={styles.empty}>
          <View style={[styles.mark, { backgroundColor: theme.chip }]}>
            <I.Layers size={28} color={theme.textSub} />
          </View>
          <Text style={styles.emptyTitle}>{t('catalogItemEditor.modifiers.none')}</Text>
          <SubText style={styles.emptyHint}>{t('catalogItemEditor.modifiers.noneHint')}</SubText>
        </View>
      )}
      {groups.map((group, at) => {
        const name = pickLocalized(group.name_localized, locale, '—');
        return (
          <View key={group.id} style={[styles.row, { borderColor: theme.rowRule }]}>
            <Press
              label={name}
              hint={groupSummary(group, t, locale)}
              onPress={() => open(group)}
              style={styles.open}
            >
              <View style={styles.texts}>
                <Text style={styles.name}>{name}</Text>
                <SubText style={styles.note}>{groupSummary(group, t, locale)}</SubText>
              </View>
              <I.Chevron size={18} color={theme.textMuted} />
            </Press>
            {groups.length > 1 && (
              <IconButton
                icon={I.ArrowU}
                label={t('catalogItemEditor.modifiers.upTpl', { name })}
                disabled={busy || at === 0}
                onPress={() => void moveUp(at)}
                style={[styles.up, at === 0 && styles.hidden]}
              />
            )}
          </View>
        );
      })}
      <GroupPicker item={item} />
      <GroupSheet item={item} />
    </>
  );
}

/** Below the list, as long as nothing else of the item waits to be saved. */
export function OptionsFoot() {
  const t = useEditorText();
  const theme = useThemeOnly();
  const [, setPicking] = useTyped<true>('optionPicker');
  return (
    <View style={[styles.foot, { borderColor: theme.rowRule }]}>
      <PrimaryCta
        icon={I.Plus}
        label={t('catalogItemEditor.modifiers.add')}
        onPress={() => setPicking(true)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 68, flexDirection: 'row', alignItems: 'center', borderBottomWidth: 1 },
  open: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2, paddingVertical: 10 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
  up: { marginRight: -10 },
  hidden: { opacity: 0 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 48, paddingHorizontal: 24 },
  mark: { width: 64, height: 64, borderRadius: 32, alignItems: 'center', justifyContent: 'center' },
  emptyTitle: { marginTop: 8, fontSize: 17, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  emptyHint: { maxWidth: 320, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  foot: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, borderTopWidth: 1 },
});
