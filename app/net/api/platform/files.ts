import { type Fields, service } from '../../endpoint';
import { getApiPrefix } from '../../prefix';
import { withQuery } from '../../request';

const qm = service('qmApi', 'qm');

/** Where the object store takes a file, and the signature that opens it. */
export interface UploadPermit {
  host: string;
  dir: string;
  fileName: string;
  bucketName: string;
  accessid: string;
  policy: string;
  signature: string;
}

/** Files that go with forms, in the object store. */
export const fileApi = {
  generateSignUpload: qm.post<{ suffix: string }, UploadPermit>('oss/generateSignUpload'),
  /** registers a file of the object store; the answer is the attachment's id */
  oss: qm.post<Fields, string>('oss/'),
  /** no request, but the address of a picture */
  ossSeeSignUrl: (url: string) => withQuery(`${getApiPrefix('qmApi_common') ?? ''}oss/seeSignUrl`, { url }),
};
