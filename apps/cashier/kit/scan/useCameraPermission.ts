import { useCallback, useEffect, useRef, useState } from 'react';
import { lifecycle } from '../../platform/lifecycle';
import { cameraPermission } from '../../platform/media/barcodeCamera';

type CameraPermission = Awaited<ReturnType<typeof cameraPermission.get>>;

/** Asks as soon as it may, and again at each new signal. */
export function useCameraPermission(askSignal: number) {
  const [permission, setPermission] = useState<CameraPermission | null>(null);
  const [asking, setAsking] = useState(false);

  const ask = useCallback(async () => {
    setAsking(true);
    const refused = { granted: false, canAskAgain: false };
    setPermission(await cameraPermission.ask().catch(() => refused));
    setAsking(false);
  }, []);

  useEffect(() => {
    const look = async () => {
      const now = await cameraPermission.get();
      // A browser that can only ask, not tell, hasn't taken back what was allowed.
      setPermission((last) => (last?.granted && now.canAskAgain ? last : now));
      return now;
    };
    void look().then((now) => (now.granted || !now.canAskAgain ? undefined : ask()));
    // The person may come back from the settings with the camera allowed.
    return lifecycle.onForeground(() => void look());
  }, [ask]);

  const answered = useRef(askSignal);
  useEffect(() => {
    if (askSignal === answered.current) return;
    answered.current = askSignal;
    if (askSignal > 0) void ask();
  }, [askSignal, ask]);

  return { permission, asking };
}
