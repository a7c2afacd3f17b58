import { useT } from '../../i18n/I18nProvider';
import { EditorQuestion } from './EditorQuestion';
import type { SaveDoubt } from './saveDoubts';

const LINES = 5;

export function SaveQuestion(props: {
  doubt: SaveDoubt | undefined;
  /** Of the item that is to be saved. */
  name: string;
  onAnswer: (yes: boolean) => void;
}) {
  const t = useT();
  const { doubt, name, onAnswer } = props;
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
  const { lines } = doubt;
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
