import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Note } from '../../../kit/settings/Note';
import { AskSheet } from '../../../shell/AskSheet';

/** What becomes of a till that is shut out, before it is. */
export function RemoveTillSheet(props: {
  name: string;
  /** Sales that only this till has. */
  unsent: number;
  onClose: () => void;
  /** Rejects when the till is still in. */
  onConfirm: () => Promise<void>;
}) {
  const t = useT();
  const { name: subtitle, unsent, ...answers } = props;
  return (
    <AskSheet
      title={t('tills.removeTitle')}
      subtitle={subtitle}
      icon={I.Lock}
      lines={[t('tills.removeNow'), t('tills.removeSales'), t('tills.removeBack')]}
      yes={t('tills.remove')}
      {...answers}
    >
      {unsent > 0 && <Note tone="gold">{t('tills.removeUnsentTpl', { n: unsent })}</Note>}
    </AskSheet>
  );
}
