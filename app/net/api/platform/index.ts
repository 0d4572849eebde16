import { accountApi } from './account';
import { siteApi } from './courses';
import { evaluationApi } from './evaluation';
import { fileApi } from './files';
import { reviewApi } from './review';
import { schoolApi } from './schools';
import { supervisionApi } from './supervision';

export type { LoginAnswer } from './account';

/** The course platform: accounts, schools, supervision, evaluation, course reviews. */
export const QMApi = {
  ...accountApi,
  ...schoolApi,
  ...fileApi,
  ...siteApi,
  ...supervisionApi,
  ...reviewApi,
  ...evaluationApi,
};
