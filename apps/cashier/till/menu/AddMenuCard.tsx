/*
 * Draws a dashed tile, labelled from the catalog editor's texts, that opens the `quickItem` sheet;
 * `kind` only passes through to set its height.
 */
import { useEditorText } from '../../catalog/editor/useEditorText';
import type { TileKind } from '../../kit/phone/gridLayout';
import { openSheet } from '../sheets';
import { DashedTile } from './DashedTile';

/** Sells something new from now on. */
export function AddMenuCard({ kind }: { kind: TileKind }) {
  const t = useEditorText();
  return (
    <DashedTile
      kind={kind}
      label={t('menuManager.create')}
      onPress={() => openSheet({ kind: 'quickItem' })}
    />
  );
}
