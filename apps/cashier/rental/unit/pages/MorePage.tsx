import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { useT } from '../../../i18n/I18nProvider';
import { I, type IconComponent } from '../../../kit/icons/I';
import { useRights, useRightsWithPin } from '../../../session/permissions/useCan';
import { isOpenTable } from '../../session/openTable';
import { isLive } from '../../session/reading';
import { ChoiceRow } from '../ChoiceRow';
import { PageFrame, PartLabel } from '../PageFrame';
import { closeUnitPage, openUnitPage, type UnitPage } from '../unitPage';
import type { UnitPageProps } from './unitContext';
import { useTimeOffers } from './useTimeOffers';

interface MoreAction {
  page: UnitPage;
  text: string;
  icon: IconComponent;
  right: CapabilityKey;
  /** Only while they play, or only once they have stopped. */
  live?: boolean;
  danger?: boolean;
}

const GUESTS: MoreAction[] = [
  { page: 'next', text: 'next', icon: I.UserPlus, right: 'rental.session.operate', live: false },
  { page: 'move', text: 'move', icon: I.Swap, right: 'rental.session.move', live: true },
  { page: 'guest', text: 'guest', icon: I.User, right: 'rental.session.operate', live: true },
  { page: 'discount', text: 'discountTime', icon: I.Percent, right: 'sales.discount.manual' },
  { page: 'history', text: 'history', icon: I.History, right: 'rental.session.operate' },
];
const MANAGER: MoreAction[] = [
  { page: 'correct', text: 'correct', icon: I.Clock, right: 'rental.session.correct' },
  { page: 'fine', text: 'fine', icon: I.Coin, right: 'rental.session.fine' },
  { page: 'void', text: 'void', icon: I.Ban, right: 'rental.session.void', danger: true },
];

/** What is done less often; at the end what only a manager decides. */
export function MorePage({ code, tableId, session, actions }: UnitPageProps) {
  const t = useT();
  const may = useRights();
  const mayWithPin = useRightsWithPin();
  const hasOffers = useTimeOffers(session).length > 0;
  // Offers are for whoever serves the unit; the page itself asks for the rest.
  const rightOf = ({ page, right }: MoreAction) =>
    page === 'discount' && hasOffers ? 'rental.session.operate' : right;
  const rows = (actions: MoreAction[]) =>
    actions
      .filter((action) => {
        const { page, live } = action;
        const right = rightOf(action);
        if (live !== undefined && live !== isLive(session)) return false;
        // Players of an open table have tickets, each on a bill of their own.
        if (isOpenTable(session) && page !== 'history' && page !== 'void' && page !== 'move') return false;
        return mayWithPin(right);
      })
      .map((action) => {
        const { page, text, icon, danger } = action;
        const locked = !may(rightOf(action));
        const title = t(`rental.do.${text}`);
        return (
          <ChoiceRow
            key={page}
            testID={`unit-do-${page}`}
            icon={icon}
            title={title}
            danger={danger}
            locked={locked}
            accessibilityLabel={locked ? t('rental.do.lockedTpl', { what: title }) : title}
            onPress={() => openUnitPage(tableId, page)}
          />
        );
      });
  const forManager = rows(MANAGER);
  return (
    <PageFrame code={code} tableId={tableId} title={t('rental.do.more')}>
      {isLive(session) && !isOpenTable(session) && (
        <ChoiceRow
          testID="unit-do-later"
          icon={I.Square}
          title={t('rental.later.stop')}
          onPress={() => {
            closeUnitPage();
            actions.stopLater(session);
          }}
        />
      )}
      {rows(GUESTS)}
      {!isOpenTable(session) && (
        <ChoiceRow
          testID="unit-do-check"
          icon={I.Print}
          title={t('rental.do.check')}
          onPress={() => {
            closeUnitPage();
            actions.check(session);
          }}
        />
      )}
      {forManager.length > 0 && <PartLabel>{t('rental.do.manager')}</PartLabel>}
      {forManager}
    </PageFrame>
  );
}
