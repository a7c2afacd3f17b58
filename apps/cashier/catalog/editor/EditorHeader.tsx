/*
 * Shows the title of the open item with buttons to copy and to close. Both go through leaveEditor,
 * so that unsaved changes can be asked about before the editor moves on.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { duplicateItem, type ItemEditing } from './editorStore';
import { leaveEditor } from './leaveEditor';

/** Which item this is, and the ways out of it. */
export function EditorHeader({ editing: { item, draft } }: { editing: ItemEditing }) {
  const t = useT();
  const locale = useLocale();
  // The copy is made in the callback, once leaving is allowed, and not at the press. Without a
  // stored item there is nothing to copy.
  const copy = () => item && leaveEditor(() => duplicateItem(item, t('phone.itemEditor.duplicateSuffix')));
  // The title comes from the stored item, so a name being typed doesn't show here before it is
  // saved. Bundles get no copy button.
  return (
    <View style={styles.header}>
      <Text role="heading" numberOfLines={2} style={styles.title}>
        {item
          ? pickName(item, locale)
          : t(isBundle(draft) ? 'bundles.titleNew' : 'catalogItemEditor.titleNew')}
      </Text>
      {item && !isBundle(item) && (
        <IconButton icon={I.Copy} label={t('phone.itemEditor.menu.duplicate')} onPress={copy} />
      )}
      <IconButton icon={I.X} label={t('common.close')} onPress={() => leaveEditor()} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    minHeight: 60,
    paddingLeft: 16,
    paddingRight: 4,
  },
  title: { flex: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
});
