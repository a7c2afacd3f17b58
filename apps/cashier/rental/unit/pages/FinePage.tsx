/*
 * Charges guests for damage, either from their open session or after they have left. Both pages
 * share one form, and whether a session is passed decides what it offers. The amount and reason
 * live in the page's draft and go out through run, or, with a session, in a question to the owner.
 */
import type { RentalSession } from '../../../api/rental/rentalBoard';
import { postRentalFine } from '../../../api/rental/rentalCorrections';
import { useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { TextField } from '../../../kit/form/TextField';
import { fmtIDR } from '../../../kit/format/money';
import { Note } from '../../../kit/settings/Note';
import { AmountEntry } from '../AmountEntry';
import { AskOwner } from '../AskOwner';
import { PageFrame } from '../PageFrame';
import { getUnitPageEventId, usePageDraft, useUnitPage } from '../unitPage';
import { useCorrection } from '../useCorrection';
import type { UnitPageProps } from './unitContext';

/** For what guests broke: it stands on their bill, without taxes and discounts. */
export function FinePage({ session, ...unit }: UnitPageProps) {
  return <Fine {...unit} sessionId={session.id} session={session} />;
}

/** The guests have paid and gone when it is found. */
export function LateFinePage(props: { outletId: string; tableId: string; code: string; sessionId: string }) {
  // Without a session the form shows a note that the fine comes late, has no page to go back to,
  // and offers no question to the owner, since AskOwner needs the session.
  return <Fine {...props} />;
}

function Fine(props: {
  outletId: string;
  tableId: string;
  code: string;
  sessionId: string;
  session?: RentalSession;
}) {
  const { outletId, tableId, code, sessionId, session } = props;
  const t = useT();
  // An amount of 0 means that none has been entered, which disables the button and the question to
  // the owner. The reason may stay empty.
  const [{ amount, reason }, change] = usePageDraft({ amount: 0, reason: '' });
  const { error, isBusy, run } = useCorrection(outletId);
  // It may stand on the bill already, so it is sent again as it was.
  const isFixed = useUnitPage(tableId)?.isUnanswered === true;
  // Takes the amount and reason from the draft. Both fields are locked while an earlier try is
  // unanswered, so pressing again sends the same fine and not a changed one.
  const go = () =>
    run(
      'rental.session.fine',
      `${code} · ${fmtIDR(amount)}`,
      (client_event_id, request) => postRentalFine(sessionId, { client_event_id, amount, reason }, request),
      t('rental.do.fine.toastTpl', { amount: fmtIDR(amount) }),
    );
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      from={session && 'more'}
      title={t('rental.do.fine')}
      error={error}
      footer={
        <PrimaryCta
          testID="fine-go"
          label={t('rental.do.fine.go')}
          amount={amount || undefined}
          disabled={amount === 0}
          busy={isBusy}
          onPress={go}
        />
      }
    >
      {!session && <Note>{t('rental.do.fine.late')}</Note>}
      {isFixed && <Note tone="gold">{t('rental.do.fine.again')}</Note>}
      <TextField
        editable={!isFixed}
        value={reason}
        onChangeText={(text) => change({ reason: text })}
        placeholder={t('rental.do.fine.why')}
        accessibilityLabel={t('rental.do.fine.why')}
        maxLength={100}
        returnKeyType="done"
      />
      <AmountEntry
        label={t('rental.do.fine')}
        amount={amount}
        disabled={isFixed}
        onChange={(next) => change({ amount: next })}
      />
      {session && (
        <AskOwner
          session={session}
          right="rental.session.fine"
          kind="fine"
          ask={amount > 0 ? { fine: { client_event_id: getUnitPageEventId(), amount, reason } } : null}
        />
      )}
    </PageFrame>
  );
}
