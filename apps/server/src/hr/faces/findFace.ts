import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import type { Look } from '../../core/faceFinder.ts';
import { lightOf, readPicture } from './readPicture.ts';

const require = createRequire(import.meta.url);
const folderOf = (name: string) => dirname(require.resolve(`${name}/package.json`));

// The library is made for browsers and looks for one. It has this thread for itself, and reads its files from the disk.
Object.assign(globalThis, {
  window: globalThis,
  document: {},
  require,
  __dirname: import.meta.dirname,
  fetch: async (file: string) => new Response(readFileSync(file)),
});
const faceapi = await import('@vladmandic/face-api/dist/face-api.esm.js');
const { nets } = faceapi;
/** Its types leave out what only some of its engines have. */
const tf = faceapi.tf as typeof faceapi.tf & {
  setWasmPaths(folder: string): void;
  setBackend(name: string): Promise<boolean>;
  ready(): Promise<void>;
};

tf.setWasmPaths(`${folderOf('@tensorflow/tfjs-backend-wasm')}/dist/`);
await tf.setBackend('wasm');
await tf.ready();

function weightsOf(name: string) {
  const file = join(folderOf('@vladmandic/face-api'), 'model', `${name}_model`);
  const groups = JSON.parse(readFileSync(`${file}-weights_manifest.json`, 'utf8'));
  const { buffer } = new Uint8Array(readFileSync(`${file}.bin`));
  return tf.io.decodeWeights(
    buffer,
    groups.flatMap(({ weights }: { weights: unknown[] }) => weights),
  );
}
nets.ssdMobilenetv1.loadFromWeightMap(weightsOf('ssd_mobilenetv1'));
nets.faceLandmark68Net.loadFromWeightMap(weightsOf('face_landmark_68'));
nets.faceRecognitionNet.loadFromWeightMap(weightsOf('face_recognition'));

const options = new faceapi.SsdMobilenetv1Options({ minConfidence: 0.5, maxResults: 5 });

/** Of the picture's shorter side. */
const LEAST_WIDTH = 0.14;
/** Whoever passes behind isn't meant. */
const OTHER_FACE = 0.5;
const DARK = 45;
const BRIGHT = 130;
const ONE_COLOUR = 6;

/** The numbers of the face in a picture, or what to tell the person. */
export async function findFace(bytes: Uint8Array): Promise<Look> {
  const picture = readPicture(bytes);
  if (!picture) return { trouble: 'invalid_image' };
  const { width, height } = picture;
  const light = lightOf(picture);
  if (light.spread < ONE_COLOUR) return { trouble: light.mean < DARK ? 'too_dark' : 'blank' };
  const points = tf.tensor3d(picture.data, [height, width, 3], 'int32');
  try {
    const found = await faceapi.detectAllFaces(points, options).withFaceLandmarks().withFaceDescriptors();
    const [face, other] = found.sort((a, b) => b.detection.box.area - a.detection.box.area);
    if (!face)
      return { trouble: light.mean < DARK ? 'too_dark' : light.mean > BRIGHT ? 'backlit' : 'no_face' };
    const { box } = face.detection;
    if (other && other.detection.box.area > OTHER_FACE * box.area) return { trouble: 'many_faces' };
    if (box.width < LEAST_WIDTH * Math.min(width, height)) return { trouble: 'face_too_small' };
    return { numbers: Array.from(face.descriptor, (value) => Math.round(value * 1e4) / 1e4) };
  } finally {
    points.dispose();
  }
}
