/*
 * Shows the picture, file, QR code and camera controls on one page, each with local state so that
 * they can be tried out by hand. The two picture grids and the preview share one list, so adding
 * or deleting in the first grid also changes the disabled grid and the large picture. Text read by
 * the camera travels through `setCode` to the line below it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import { Button, CustomPreviewImage, Desc, FilePickerGrid, ImagePickerGrid, useAppSize } from '#/components';
import { QrCode } from '#/components/pictures/QrCode';
import { CustomCamera } from '#/components/webview/CustomCamera';
import { settings } from '#/platform/settings';
import { Section, Wrap } from './Section';

type Picture = { id: string; url: string };
/**
 * The colour doubles as the id, and deleting filters by id, so two logos of one colour would
 * disappear together.
 */
const logo = (color: string): Picture => ({ id: color, url: `${settings.school()}/static/logo/${color}.svg` });

export function Pictures() {
  const { width } = useAppSize();
  // Starts with three of the five pictures the grid allows. The list may become empty, in which
  // case the preview gets an undefined address.
  const [pictures, setPictures] = useState([logo('40A9FF'), logo('61BFAD'), logo('FCBB34')]);
  const [file, setFile] = useState({});
  // The camera component is mounted only while this is true; the last code read stays on screen
  // after closing.
  const [camera, setCamera] = useState(false);
  const [code, setCode] = useState('');
  return (
    <>
      <Section title="图片 ImagePickerGrid">
        <ImagePickerGrid
          maxNum={5}
          selectImages={pictures}
          onUpload={(picture) => setPictures((all) => [...all, picture])}
          onDelete={({ id }) => setPictures((all) => all.filter((picture) => picture.id !== id))}
        />
        <ImagePickerGrid disabled selectImages={pictures} />
      </Section>
      <Section title="附件 FilePickerGrid">
        <Wrap>
          <FilePickerGrid uploadFile={file} onChange={setFile} />
          <FilePickerGrid uploadFile={{ uri: 'file' }} disabled />
        </Wrap>
      </Section>
      <Section title="看图 CustomPreviewImage">
        <CustomPreviewImage source_url={pictures[0]?.url} width={width - 48} height={400} />
      </Section>
      <Section title="二维码 QrCode">
        <QrCode text={settings.school()} />
      </Section>
      <Section title="相机 CustomCamera">
        <Button text={camera ? '关闭' : '打开'} onPress={() => setCamera(!camera)} />
        <View style={styles.camera}>{camera && <CustomCamera onReadCode={setCode} />}</View>
        <Desc text={code} />
      </Section>
    </>
  );
}

const styles = StyleSheet.create({ camera: { height: 240, backgroundColor: colors.BLACK } });
