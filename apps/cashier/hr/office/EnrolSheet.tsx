/*
 * Records a person's face: consent first, then a run of stills from the camera, which go to the
 * server in one request. `stage` decides what the sheet shows, and `capture` moves it from pose to
 * pose, to saving, and to failed. The camera view is mounted only for poses and saving, so
 * `capture` enters the first pose before it asks for a still. After a failure the same button
 * starts again from the first pose.
 */
import { CONSENT_VERSION, ENROLMENT_STILLS } from '@meradin/domain/hr/faceRules';
import { shortName } from '@meradin/domain/text/shortName';
import type { Employee } from '@meradin/wire/hr/employees';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { enrolFace, fetchAttendanceSettings } from '../../api/hr/office';
import { ApiError } from '../../api/http/apiError';
import type { UploadPart } from '../../api/http/appendUpload';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { useSession } from '../../session/SessionContext';
import { cameraAnswered, cameraState, hasNoCamera, takeStill } from '../clock/camera';
import { FaceCamera } from '../clock/FaceCamera';
import { discardStill } from '../clock/still';
import { useOfficeRead } from './useOffice';

/** Long enough to read what to do, and to do it. */
const POSE_MS = 1_800;
/**
 * For each pose: 15 tries with 400 ms after a miss, so about 6 seconds of waiting before it gives
 * up.
 */
const TRIES = 15;
const TRY_MS = 400;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/**
 * `at` counts from 0 and is shown from 1, so `at` 0 reads the text of pose 1.
 */
type Stage =
  | { is: 'consent' }
  | { is: 'pose'; at: number }
  | { is: 'saving' }
  /** With the person whose face it is already. */
  | { is: 'failed'; text: string; other?: { id: string; name: string } };

/** Somebody agrees to it, and then looks into the camera in five ways. */
export function EnrolSheet(props: {
  employee: Employee;
  /** Opens the page of somebody else; null for whoever isn't to be seen here. */
  opener: (id: string) => (() => void) | null;
  onClose: () => void;
  onEnrolled: () => void;
}) {
  const { employee, onEnrolled } = props;
  const t = useT();
  const theme = useThemeOnly();
  const outlet = useTillOutlet();
  const manager = useSession().session.staffName;
  // While this is 'asking', the hint over the camera is about allowing it, not about the pose.
  const camera = useStore(cameraState);
  const [stage, setStage] = useState<Stage>({ is: 'consent' });
  const settings = useOfficeRead(outlet?.id ?? '', () => fetchAttendanceSettings(outlet?.id ?? ''));
  // A ref, because `capture` runs on across many renders and has to see the current value, not the
  // one from when it began.
  const isGone = useRef(false);
  useEffect(() => {
    // Set back on mount: React's strict mode runs the cleanup once and then the effect again with
    // the same ref, which would otherwise stay true.
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);
  const name = shortName(employee.name);
  // The text says 90 days while the settings are loading or when they can't be read.
  const values = { name, days: settings.data?.photo_days ?? 90 };

  async function capture() {
    // Declared outside the `try` so that `finally` can reach it.
    const stills: UploadPart[] = [];
    try {
      for (const at of ENROLMENT_STILLS.keys()) {
        setStage({ is: 'pose', at });
        // Gives the person time to take up the pose; the still comes after it, not at its start.
        await wait(POSE_MS);
        // Awaited before the tries begin, so the time it takes uses up none of them.
        await cameraAnswered();
        let still: UploadPart | null = null;
        // Null means try again. The loop ends with the first still, after the last try, or once
        // the sheet is gone.
        for (let tries = 0; tries < TRIES && !still && !isGone.current; tries++) {
          still = await takeStill();
          // Without a camera more tries can't help, so it goes straight to the message.
          if (!still && hasNoCamera()) break;
          if (!still) await wait(TRY_MS);
        }
        // Checked before the failure below, as closing the sheet also ends the loop without a
        // still.
        if (isGone.current) return;
        // One missing pose fails the whole run; a partial set isn't sent.
        if (!still) return setStage({ is: 'failed', text: t('hr.enrol.noCamera') });
        stills.push(still);
      }
      // From here the sheet can't be closed, and the footer stays hidden until the request ends.
      setStage({ is: 'saving' });
      await enrolFace(employee.id, stills);
      if (!isGone.current) onEnrolled();
    } catch (error) {
      setStage(failureOf(error));
    } finally {
      // Runs after success, after an error and after the early returns alike.
      for (const still of stills) discardStill(still);
    }
  }

  // Turns what was thrown into the failed stage. A face that already belongs to somebody gets its
  // own message and the id of that person; anything else gets the translated error.
  function failureOf(error: unknown): Stage {
    const body = error instanceof ApiError ? (error.body as Refused | undefined) : undefined;
    // Both are needed: without details there is no name to show and nobody to open.
    if (body?.error !== 'face_duplicate' || !body.details) {
      return { is: 'failed', text: translateApiError(error, t) };
    }
    const { id, name: whose, outlet: where } = body.details;
    const text = t('hr.enrol.duplicateTpl', { name: whose, outlet: where });
    return { is: 'failed', text, other: { id, name: whose } };
  }

  const other = stage.is === 'failed' ? stage.other : undefined;
  // Null from `opener` leaves the message without its button.
  const openOther = other && props.opener(other.id);
  // One flag for both stages keeps the same camera view mounted from the first pose until the
  // request ends.
  const isLooking = stage.is === 'pose' || stage.is === 'saving';
  return (
    <ModalSheet
      onClose={stage.is === 'saving' ? undefined : props.onClose}
      icon={I.Camera}
      title={t(stage.is === 'consent' ? 'hr.enrol.consent' : 'hr.enrol.title', { name })}
      subtitle={employee.name}
      width={560}
      footer={
        isLooking ? undefined : (
          <>
            <GhostButton onPress={props.onClose}>
              {t(stage.is === 'consent' ? 'hr.enrol.no' : 'common.cancel')}
            </GhostButton>
            <PrimaryCta
              label={t(stage.is === 'consent' ? 'hr.enrol.yes' : 'hr.enrol.again', { name })}
              onPress={() => void capture()}
              style={styles.grow}
            />
          </>
        )
      }
    >
      {stage.is === 'consent' && (
        <View style={styles.body}>
          {(['b1', 'b2', 'b3', 'b4'] as const).map((key) => (
            <View key={key} style={styles.point}>
              <I.Check size={18} color={theme.tonesGreen.fg} />
              <Text style={styles.text}>{t(`hr.enrol.${key}`, values)}</Text>
            </View>
          ))}
          <SubText style={styles.small}>
            {t('hr.enrol.footTpl', { version: CONSENT_VERSION, manager })}
          </SubText>
        </View>
      )}
      {isLooking && (
        <View style={styles.camera}>
          <FaceCamera askSignal={0} style={StyleSheet.absoluteFill} />
          <View pointerEvents="none" style={styles.ring} />
          <View style={styles.coach}>
            <Text aria-live="polite" style={styles.coachText}>
              {stage.is === 'saving'
                ? t('hr.enrol.saving')
                : camera === 'asking'
                  ? t('hr.enrol.allow')
                  : `${stage.at + 1}/${ENROLMENT_STILLS.length}  ${t(`hr.enrol.pose${stage.at + 1}`)}`}
            </Text>
          </View>
        </View>
      )}
      {stage.is === 'failed' && <ProblemText style={styles.failed}>{stage.text}</ProblemText>}
      {openOther && (
        <GhostButton icon={I.User} onPress={openOther} style={styles.other}>
          {t('hr.enrol.openTpl', { name: shortName(other.name) })}
        </GhostButton>
      )}
    </ModalSheet>
  );
}

/**
 * What the body of a refusal may hold. The cast above checks nothing at run time, so both fields
 * are optional and tested before use.
 */
interface Refused {
  error?: string;
  details?: { id: string; name: string; outlet: string };
}

/**
 * The ring is an oval, 210 by 280 with a 50% radius, and its bottom margin lifts it away from the
 * hint. The camera's colours are fixed and don't follow the theme.
 */
const styles = StyleSheet.create({
  grow: { flex: 1 },
  body: { gap: 12, paddingBottom: 16 },
  point: { flexDirection: 'row', gap: 10 },
  text: { flex: 1, fontSize: 15, lineHeight: 21 },
  small: { fontSize: 13, lineHeight: 18 },
  camera: {
    height: 400,
    marginBottom: 16,
    borderRadius: 18,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#1E293B',
  },
  ring: {
    width: 210,
    height: 280,
    marginBottom: 40,
    borderWidth: 4,
    borderRadius: '50%',
    borderColor: '#FFFFFF',
  },
  coach: {
    position: 'absolute',
    left: 12,
    right: 12,
    bottom: 12,
    padding: 12,
    borderRadius: 14,
    backgroundColor: 'rgba(15,23,42,0.78)',
  },
  coachText: { fontSize: 17, lineHeight: 24, fontWeight: '700', textAlign: 'center', color: '#FFFFFF' },
  other: { marginBottom: 16 },
  failed: { paddingBottom: 16, fontSize: 16, lineHeight: 23 },
});
