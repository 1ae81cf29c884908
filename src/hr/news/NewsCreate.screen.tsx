/*
 * Renders NewsForm without a noticia, which makes it create one.
 */
import { NewsForm } from '@/hr/news/NewsForm'

const NewsCreate = () => <NewsForm />
export default NewsCreate
