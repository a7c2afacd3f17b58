import { StyleSheet } from 'react-native';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useCan } from '../../../session/permissions/useCan';
import { useAttempt } from '../../../session/signin/useAttempt';
import { useItemRemoval } from '../../menu/itemRemoval';
import { closeEditor } from '../editorStore';
import { leaveEditor } from '../leaveEditor';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';

/** Takes the open item off the menu; it can be undone, so nobody is asked first. */
export function RemoveButton() {
  const t = useEditorText();
  const { item } = useOpenItem();
  const mayRemove = useCan('menu.item.archive');
  const { remove } = useItemRemoval();
  const { busy, attempt } = useAttempt();
  if (!item || !mayRemove) return null;
  const go = () => leaveEditor(() => void attempt(async () => (await remove(item)) && closeEditor()));
  return (
    <GhostButton tone="danger" icon={I.Trash} disabled={busy} onPress={go} style={styles.button}>
      {t('catalogItemEditor.remove')}
    </GhostButton>
  );
}

const styles = StyleSheet.create({ button: { marginTop: 20 } });
