import { fetchClassSettings, patchClassSettings } from '../api/classes/classes';
import { I } from '../kit/icons/I';
import { RulesPanel } from '../kit/settings/RulesPanel';

/** How an outlet plans its classes and says who came. */
export const ClassesPanel = () => (
  <RulesPanel
    prefix="kelas.set"
    fetch={fetchClassSettings}
    patch={patchClassSettings}
    cards={[
      {
        icon: I.Calendar,
        title: 'coming',
        rules: [
          { field: 'horizon_weeks', type: 'count', max: 12, unit: 'kelas.set.weeks' },
          {
            field: 'default_capacity',
            type: 'count',
            max: 500,
            unit: 'kelas.set.places',
            none: 'kelas.set.noLimit',
          },
          { field: 'auto_no_show', type: 'toggle', hasDesc: true },
          { field: 'checkin_marks_attendance', type: 'toggle', hasDesc: true },
          { field: 'auto_attend_window_min', type: 'count', max: 240, unit: 'rules.minutes' },
          { field: 'print_paket_use_slip', type: 'toggle' },
          { field: 'trial_scope', type: 'choice', options: ['class', 'outlet'] },
        ],
      },
      {
        icon: I.Send,
        title: 'messages',
        byWhatsApp: true,
        rules: [
          {
            field: 'reminder_hours_before',
            type: 'count',
            max: 72,
            unit: 'kelas.set.hours',
            none: 'rules.never',
          },
          { field: 'msg_reminder', type: 'text', hasDesc: true },
          { field: 'msg_promoted', type: 'text', hasDesc: true },
          { field: 'msg_cancelled', type: 'text', hasDesc: true },
        ],
      },
    ]}
  />
);
