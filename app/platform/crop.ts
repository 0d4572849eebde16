import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { Platform } from 'react-native';
import type { PickedFile } from './picker';

/** The size in the coordinates of `cropPicture`: as the picture is displayed, with its rotation applied. */
export async function measurePicture(uri: string) {
  const { width, height } = await ImageManipulator.manipulate(uri).renderAsync();
  return { width, height };
}

const bytesIn = (base64: string) => Math.floor((base64.replace(/=+$/, '').length * 3) / 4);

type Square = { x: number; y: number; side: number };
/** Cuts a square out, as a new picture of `size` points a side. */
export async function cropPicture({ uri, name }: PickedFile, square: Square, size: number): Promise<PickedFile> {
  const [x, y, side] = [square.x, square.y, square.side].map(Math.floor) as [number, number, number];
  const picture = await ImageManipulator.manipulate(uri)
    .crop({ originX: x, originY: y, width: side, height: side })
    .resize({ width: size, height: size })
    .renderAsync();
  const saved = await picture.saveAsync({ format: SaveFormat.JPEG, compress: 0.9, base64: true });
  const type = 'image/jpeg';
  const cropped = {
    uri: saved.uri,
    name: `${name.replace(/\.\w+$/, '')}.jpg`,
    type,
    size: bytesIn(saved.base64 ?? ''),
  };
  if (Platform.OS !== 'web') return cropped;
  const content = await (await fetch(saved.uri)).blob();
  return { ...cropped, file: new File([content], cropped.name, { type }) };
}
