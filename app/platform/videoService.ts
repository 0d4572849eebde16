import { NativeModules } from 'react-native';

type Uploader = {
  /** Resolves once the video is stored; `uri` is a plain path. */
  uploadVod(upload_auth: string, upload_address: string, file: { name: string; uri: string }): Promise<unknown>;
};

/** The uploader of the video service's maker, on phones whose app was built with it. */
export const videoUploader = () => NativeModules.AliUploadManager as Uploader | undefined;
