import { type Criterion, countUnscored } from '#/domain/evaluation';
import { confirm } from '#/feedback/dialog';

/** Asks for confirmation if criteria have no score, since these count as 0 points. */
export function confirmMissingScores(items: Criterion[], submit: () => void) {
  const missing = countUnscored(items);
  if (missing) confirm('提示', `还有${missing}项未评分，未评分的项不计分，是否继续提交？`, submit, '继续提交');
  else submit();
}
