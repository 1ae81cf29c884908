/*
 * Hands the given noticia to NewsForm, which then updates it.
 */
import type { NewsItemRecord } from '@/hr/model/news'
import { NewsForm } from '@/hr/news/NewsForm'

const NewsEdit = ({ noticia }: { noticia: NewsItemRecord }) => <NewsForm noticia={noticia} />
export default NewsEdit
