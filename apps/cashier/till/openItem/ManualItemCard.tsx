/*
 * Draws a dashed tile that opens a fresh entry; sellOpenItem gets no argument, so the press can't
 * end up in `also`.
 */
import { useEditorText } from '../../catalog/editor/useEditorText';
import type { TileKind } from '../../kit/phone/gridLayout';
import { DashedTile } from '../menu/DashedTile';
import { sellOpenItem } from './manualItem';

/** For what isn't among the items. */
export function ManualItemCard({ kind }: { kind: TileKind }) {
  const t = useEditorText();
  return <DashedTile kind={kind} label={t('openItem.tile')} onPress={() => sellOpenItem()} />;
}
