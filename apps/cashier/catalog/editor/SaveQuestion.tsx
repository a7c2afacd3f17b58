/*
 * Turns the doubt it is given into the texts of an EditorQuestion and passes the answer straight
 * back. Which doubt comes next is up to the caller.
 */
import { fmtIDR } from '../../kit/format/money';
import { EditorQuestion } from './EditorQuestion';
import type { SaveDoubt } from './saveDoubts';
import { useEditorText } from './useEditorText';

/**
 * The most matches that are listed by name. Of seven, five are shown and the last line counts the
 * other 2.
 */
const LINES = 5;

export function SaveQuestion(props: {
  doubt: SaveDoubt | undefined;
  /** Of the item that is to be saved. */
  name: string;
  onAnswer: (yes: boolean) => void;
}) {
  const t = useEditorText();
  const { doubt, name, onAnswer } = props;
  // No doubt means no sheet, which is why `open` is simply true below.
  if (!doubt) return null;
  if (doubt.kind === 'free') {
    return (
      <EditorQuestion
        open
        title={t('catalogItemEditor.free.titleTpl', { name })}
        body={t('catalogItemEditor.free.hint')}
        yes={t('catalogItemEditor.free.yes')}
        no={t('catalogItemEditor.free.no')}
        onAnswer={onAnswer}
      />
    );
  }
  // Names the single price in the title and each tier with its least quantity in the body.
  if (doubt.kind === 'dearTiers') {
    const tiers = doubt.tiers.map(
      ({ min_qty: n, unit_price_minor }) => `${t('qtyPrice.fromTpl', { n })} ${fmtIDR(unit_price_minor)}`,
    );
    return (
      <EditorQuestion
        open
        title={t('qtyPrice.outdated.titleTpl', { single: fmtIDR(doubt.single) })}
        body={t('qtyPrice.outdated.hintTpl', { tiers: tiers.join(', ') })}
        yes={t('qtyPrice.dearer.yes')}
        no={t('qtyPrice.dearer.no')}
        onAnswer={onAnswer}
      />
    );
  }
  // Only the doubt about equal names is left here. A new kind needs a branch above this line.
  const { lines } = doubt;
  // Zero or less when all of them fit, and then the last line is left out.
  const more = lines.length - LINES;
  const body = [
    t('catalogItemEditor.sameName.hint'),
    '',
    ...lines.slice(0, LINES),
    ...(more > 0 ? [t('catalogItemEditor.sameName.moreTpl', { n: more })] : []),
  ];
  return (
    <EditorQuestion
      open
      title={t('catalogItemEditor.sameName.titleTpl', { name })}
      body={body.join('\n')}
      yes={t('catalogItemEditor.sameName.create')}
      no={t('catalogItemEditor.sameName.cancel')}
      onAnswer={onAnswer}
    />
  );
}
