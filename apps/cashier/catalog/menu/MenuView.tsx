import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useHasOnePane } from '../../kit/phone/useHasOnePane';
import { Tray } from '../../kit/Tray';
import { BulkAddScreen } from '../bulkAdd/BulkAddScreen';
import { useBulkAdd } from '../bulkAdd/bulkAddStore';
import { type ItemEditing, useEditing } from '../editor/editorStore';
import { ItemEditor } from '../editor/ItemEditor';
import { leaveEditor } from '../editor/leaveEditor';
import { useEditorText } from '../editor/useEditorText';
import { MenuList } from './MenuList';

/** Everything that the business sells. */
export function MenuView() {
  const bulk = useBulkAdd();
  if (!bulk) return <ListAndEditor list={<MenuList />} />;
  return (
    <Tray>
      <BulkAddScreen bulk={bulk} />
    </Tray>
  );
}

/** A list of items, and beside it the one that is being changed; `shows` leaves out those of another list. */
export function ListAndEditor(props: { list: ReactNode; shows?: (editing: ItemEditing) => boolean }) {
  const t = useEditorText();
  const hasOnePane = useHasOnePane();
  const paneWidth = detailPaneWidthFor(useWindowDimensions().width);
  const open = useEditing();
  const editing = open && (props.shows?.(open) ?? true) ? open : null;
  const editor = editing && <ItemEditor editing={editing} />;
  return (
    <View style={styles.work}>
      <Tray>{props.list}</Tray>
      {hasOnePane ? (
        <PhonePage
          isBare
          open={editing !== null}
          title={t('catalogItemEditor.titleEdit')}
          onClose={() => leaveEditor()}
        >
          {editor}
        </PhonePage>
      ) : (
        editor && <View style={[styles.pane, { width: paneWidth }]}>{editor}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  pane: { flexShrink: 0, minHeight: 0, height: '100%' },
});
