export type CameraState =
  | 'starting'
  | 'ready'
  | 'failed'
  /** The system's question is on the screen. */
  | 'asking'
  | 'denied'
  /** Only the system's settings can allow the camera now. */
  | 'blocked'
  | 'unsupported';
