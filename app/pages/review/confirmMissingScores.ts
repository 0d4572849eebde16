import { type Criterion, unscored } from '#/domain/evaluation';
import { confirm } from '#/feedback/dialog';

/**
 * Asks for confirmation if criteria have no score, since these count as 0 points, and the server takes no comment on them.
 */
export function confirmMissingScores(items: Criterion[], submit: () => void) {
  const missing = unscored(items);
  if (!missing.length) return submit();
  const lost = missing.some(({ scoreDescription }) => scoreDescription) ? '，已写的评分描述也不会保存' : '';
  confirm('提示', `还有${missing.length}项未评分，未评分的项不计分${lost}，是否继续提交？`, submit, '继续提交');
}
