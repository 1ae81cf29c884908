export { CategoryForm as default } from '@/finance/categories/CategoryForm'
